export { BlockedUsersScreen as default } from '@/moderation/BlockedUsersScreen';
