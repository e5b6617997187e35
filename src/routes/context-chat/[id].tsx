export { ContextChatScreen as default } from '@/chat/ContextChatScreen';
