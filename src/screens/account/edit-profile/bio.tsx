export { EditBioScreen as default } from '@/profile/edit/fields/EditBioScreen';
