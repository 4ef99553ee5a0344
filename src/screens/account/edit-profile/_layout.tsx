export { EditProfileLayout as default } from '@/profile/edit/EditProfileLayout';

export const unstable_settings = { initialRouteName: 'index' };
