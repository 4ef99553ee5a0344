export { ChangeEmailScreen as default } from '@/auth/ChangeEmailScreen';
