export { ChangePasswordScreen as default } from '@/auth/account/ChangePasswordScreen';
