export { NicknameScreen as default } from '@/auth/signup/NicknameScreen';
