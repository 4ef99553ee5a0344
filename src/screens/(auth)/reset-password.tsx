export { ResetPasswordScreen as default } from '@/auth/login/ResetPasswordScreen';
