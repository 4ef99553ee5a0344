export { PrivacyScreen as default } from '@/profile/documents/screens';
