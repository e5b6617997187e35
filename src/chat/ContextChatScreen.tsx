import { Platform } from 'react-native';
import { AboveKeyboard } from '@/ui/sheets/KeyboardModal';
import { AttachmentViewerProvider } from '@/viewer/AttachmentViewerProvider';
import { ViewerScreen } from '@/viewer/screen/ViewerScreen';
import { ChatScreen } from './ChatScreen';

/** When the keyboard opens, Android moves a sheet up as far as there is room above it. */
const SHEET_MOVES_MS = 500;

/** A chat as a sheet over the page that it is about. Its files open above the sheet. */
export const ContextChatScreen = () => (
  <AttachmentViewerProvider drawFile={(file) => <ViewerScreen {...file} />}>
    {Platform.OS === 'web' ? (
      <ChatScreen />
    ) : (
      <AboveKeyboard movesForMs={SHEET_MOVES_MS}>
        <ChatScreen />
      </AboveKeyboard>
    )}
  </AttachmentViewerProvider>
);
