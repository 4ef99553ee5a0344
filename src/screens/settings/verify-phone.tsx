export { VerifyPhoneScreen as default } from '@/auth/account/VerifyPhoneScreen';
