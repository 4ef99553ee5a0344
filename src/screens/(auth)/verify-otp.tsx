export { VerifyOtpScreen as default } from '@/auth/VerifyOtpScreen';
