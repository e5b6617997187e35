import { ChatScreen } from './ChatScreen';

/** A chat as a sheet over the screen that it is about. */
export const ContextChatScreen = () => <ChatScreen />;
