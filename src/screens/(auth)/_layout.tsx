export { AuthLayout as default } from '@/auth/AuthLayout';

export const unstable_settings = { initialRouteName: 'welcome' };
