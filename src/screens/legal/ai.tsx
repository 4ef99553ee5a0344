export { AiScreen as default } from '@/profile/documents/screens';
