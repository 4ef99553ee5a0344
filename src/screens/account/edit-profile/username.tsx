export { EditUsernameScreen as default } from '@/profile/edit/fields/EditUsernameScreen';
