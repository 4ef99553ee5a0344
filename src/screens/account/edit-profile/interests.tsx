export { EditInterestsScreen as default } from '@/profile/edit/fields/EditInterestsScreen';
