export { ModerationQueueScreen as default } from '@/moderation/desk/screens';
