export { DeleteAccountScreen as default } from '@/profile/documents/screens';
