export { DraftsScreen as default } from '@/sell/screens/DraftsScreen';
