export { NewListingScreen as default } from '@/sell/screens/NewListingScreen';
