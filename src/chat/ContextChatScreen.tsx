import { Platform } from 'react-native';
import { AboveKeyboard } from '@/ui/sheets/KeyboardModal';
import { AttachmentViewerProvider } from '@/viewer/AttachmentViewerProvider';
import { ViewerScreen } from '@/viewer/screen/ViewerScreen';
import { ChatScreen } from './ChatScreen';

/** Android moves a sheet up by itself when the keyboard comes, as far as there is room above it. */
const SHEET_MOVES_MS = 500;

/** A chat as a sheet over the screen that it is about. Its files open over the sheet. */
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
