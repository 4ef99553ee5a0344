export { HistoryScreen as default } from '@/browse/HistoryScreen';
