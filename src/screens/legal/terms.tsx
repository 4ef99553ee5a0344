export { TermsScreen as default } from '@/profile/documents/screens';
