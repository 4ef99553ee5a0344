export { SaleReviewDetailScreen as default } from '@/deals/reviews/sale/SaleReviewDetailScreen';
