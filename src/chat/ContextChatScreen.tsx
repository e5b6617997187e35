import { Platform } from 'react-native';
import { AboveKeyboard } from '@/ui/sheets/KeyboardModal';
import { AttachmentViewerProvider } from '@/viewer/AttachmentViewerProvider';
import { ViewerScreen } from '@/viewer/screen/ViewerScreen';
import { ChatScreen } from './ChatScreen';

/** How long Android may take to move a sheet up when the keyboard opens. */
const SHEET_MOVES_MS = 500;

/** A chat in a sheet above another page, to ask about what that page shows. */
export const ContextChatScreen = () => (
  <AttachmentViewerProvider renderFile={(file) => <ViewerScreen {...file} />}>
    {Platform.OS === 'web' ? (
      <ChatScreen />
    ) : (
      <AboveKeyboard remeasureAfterMs={SHEET_MOVES_MS}>
        <ChatScreen />
      </AboveKeyboard>
    )}
  </AttachmentViewerProvider>
);
