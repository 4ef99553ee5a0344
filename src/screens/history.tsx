export { HistoryScreen as default } from '@/browse/history/HistoryScreen';
