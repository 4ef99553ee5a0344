export { EditProfileOverview as default } from '@/profile/edit/overview/EditProfileOverview';
