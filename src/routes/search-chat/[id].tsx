import { ChatScreen } from '@/chat/ChatScreen';

export default function SearchChatScreen() {
  return <ChatScreen navigationOrigin="search" />;
}
