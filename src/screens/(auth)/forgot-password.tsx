export { ForgotPasswordScreen as default } from '@/auth/login/ForgotPasswordScreen';
