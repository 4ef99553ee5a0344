export { EditBackgroundScreen as default } from '@/profile/edit/fields/EditBackgroundScreen';
