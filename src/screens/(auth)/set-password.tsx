export { SetPasswordScreen as default } from '@/auth/signup/SetPasswordScreen';
