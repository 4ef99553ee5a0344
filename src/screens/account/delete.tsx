export { DeleteAccountScreen as default } from '@/auth/DeleteAccountScreen';
