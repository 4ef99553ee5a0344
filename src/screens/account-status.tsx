export { AccountStatusScreen as default } from '@/moderation/account-status/AccountStatusScreen';
