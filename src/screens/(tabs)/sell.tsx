export { SellScreen as default } from '@/sell/SellScreen';
