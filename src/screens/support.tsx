export { SupportScreen as default } from '@/profile/documents/screens';
