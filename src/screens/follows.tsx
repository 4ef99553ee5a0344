export { FollowsScreen as default } from '@/profile/follows/FollowsScreen';
