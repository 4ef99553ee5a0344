export { EditCityScreen as default } from '@/profile/edit/fields/EditCityScreen';
