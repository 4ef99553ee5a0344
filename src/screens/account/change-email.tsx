export { ChangeEmailScreen as default } from '@/auth/account/ChangeEmailScreen';
