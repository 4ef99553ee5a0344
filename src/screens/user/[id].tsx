export { PublicProfileScreen as default } from '@/profile/public/PublicProfileScreen';
