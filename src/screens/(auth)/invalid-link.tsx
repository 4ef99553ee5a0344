export { InvalidLink as default } from '@/auth/InvalidLink';
