export { SellScreen as default } from '@/sell/screens/SellScreen';
