export { MyListingsScreen as default } from '@/sell/screens/MyListingsScreen';
