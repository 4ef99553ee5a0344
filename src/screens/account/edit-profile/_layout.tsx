export { EditProfileLayout as default } from '@/profile/EditProfileLayout';

export const unstable_settings = { initialRouteName: 'index' };
