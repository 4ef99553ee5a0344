export { NicknameScreen as default } from '@/auth/NicknameScreen';
