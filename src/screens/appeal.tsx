export { AppealScreen as default } from '@/moderation/account-status/AppealScreen';
