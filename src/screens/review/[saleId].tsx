export { ReviewScreen as default } from '@/deals/reviews/rate/ReviewScreen';
