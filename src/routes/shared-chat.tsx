export { SharedChatScreen as default } from '@/sharing/viewer/SharedChatScreen';
