export { ChatsScreen as default } from '@/chat/inbox/ChatsScreen';
