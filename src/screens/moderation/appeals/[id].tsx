export { ModerationAppealScreen as default } from '@/moderation/desk/screens';
