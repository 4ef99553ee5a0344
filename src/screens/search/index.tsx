export { SearchEntryScreen as default } from '@/search/entry/SearchEntryScreen';
