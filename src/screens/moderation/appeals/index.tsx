export { ModerationAppealsScreen as default } from '@/moderation/desk/screens';
