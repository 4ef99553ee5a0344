export { SocialPlayground as default } from '@/profile/SocialPlayground';
