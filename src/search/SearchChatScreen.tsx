/*
 * Shows the chat screen with search as its navigation origin.
 */
import { ChatScreen } from '@/chat/ChatScreen';

export const SearchChatScreen = () => <ChatScreen navigationOrigin="search" />;
