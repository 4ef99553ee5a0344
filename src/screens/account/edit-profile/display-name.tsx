export { EditDisplayNameScreen as default } from '@/profile/edit/fields/EditDisplayNameScreen';
