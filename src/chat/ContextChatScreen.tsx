import { AttachmentViewerProvider } from '@/viewer/AttachmentViewerProvider';
import { ChatScreen } from './ChatScreen';

/** A chat as a sheet over the screen that it is about. Its files open over the sheet. */
export const ContextChatScreen = () => (
  <AttachmentViewerProvider>
    <ChatScreen />
  </AttachmentViewerProvider>
);
