export { ModerationReportScreen as default } from '@/moderation/desk/screens';
