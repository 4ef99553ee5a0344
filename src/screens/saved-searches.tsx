export { SavedSearchesScreen as default } from '@/search/saved/SavedSearchesScreen';
