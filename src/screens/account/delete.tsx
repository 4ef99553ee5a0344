export { DeleteAccountScreen as default } from '@/auth/account/DeleteAccountScreen';
