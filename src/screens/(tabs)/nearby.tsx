export { NearbyScreen as default } from '@/browse/NearbyScreen';
