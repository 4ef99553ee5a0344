export { VerifyOtpScreen as default } from '@/auth/code/VerifyOtpScreen';
