import { ChatScreen } from '@/chat/ChatScreen';

/** A chat opened from the search results; "back" returns to them. */
export const SearchChatScreen = () => <ChatScreen navigationOrigin="search" />;
