import { ChatScreen } from '@/chat/ChatScreen';

/** A chat above the search that has found it. */
export const SearchChatScreen = () => <ChatScreen navigationOrigin="search" />;
