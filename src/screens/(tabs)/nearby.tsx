export { NearbyScreen as default } from '@/browse/nearby/NearbyScreen';
