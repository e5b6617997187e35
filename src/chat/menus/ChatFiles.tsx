import { useChat } from '@/chat/ChatContext';
import { useThreadFacts } from '@/chat/header/threadFacts';
import { focusMessage } from '@/chat/scrolling/focusMessage';
import { ChatFilesSheet } from '@/files/cards/ChatFilesSheet';
import { openAppSection } from '@/navigation/openRoutes';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { useChatFiles } from './chatFiles';

/** The sheet with the files of the chat. What is chosen there follows once it has closed. */
export function ChatFiles() {
  const chat = useChat();
  const visible = chat.openSheet.use((sheet) => sheet === 'files');
  const conversationId = chat.conversationId.use((id) => id);
  const { files, openFile } = useChatFiles();
  const { incognito, name } = useThreadFacts();
  const close = () => chat.openSheet.set(null);
  const closeThen = (step: () => void) => {
    close();
    afterSheetClose(step);
  };
  const openLibrary = () =>
    openAppSection({
      pathname: '/(tabs)/files',
      params: { source: conversationId, sourceTitle: name, sourceNonce: String(Date.now()) },
    });
  return (
    <ChatFilesSheet
      visible={visible}
      conversationId={conversationId}
      files={files}
      onClose={close}
      onOpenFile={(file) => closeThen(() => openFile(file))}
      onLocate={({ message_id }) =>
        closeThen(() => void focusMessage(chat, { messageId: message_id ?? undefined }))
      }
      onViewAll={incognito ? undefined : () => closeThen(openLibrary)}
    />
  );
}
