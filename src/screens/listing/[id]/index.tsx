export { ListingDetailScreen as default } from '@/listing-detail/ListingDetailScreen';
