export { EditListingScreen as default } from '@/sell/screens/EditListingScreen';
