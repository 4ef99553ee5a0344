export { SearchResultsScreen as default } from '@/search/results/SearchResultsScreen';
