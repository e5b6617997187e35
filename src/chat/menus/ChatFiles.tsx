import { useChat } from '@/chat/ChatContext';
import { useThreadFacts } from '@/chat/header/threadFacts';
import { focusMessage } from '@/chat/scrolling/focusMessage';
import { ChatFilesSheet } from '@/files/cards/ChatFilesSheet';
import type { ConversationFile } from '@/files/cards/useConversationFiles';
import { openAppSection } from '@/navigation/openRoutes';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { useChatFiles } from './chatFiles';

/** The sheet with the files of the chat. What is chosen there follows once it has closed. */
export function ChatFiles() {
  const chat = useChat();
  const visible = chat.openSheet.use((sheet) => sheet === 'files');
  const conversationId = chat.conversationId.use();
  const { files, previewChatFile } = useChatFiles();
  const { incognito, name } = useThreadFacts();
  const close = () => chat.openSheet.set(null);
  const closeThen = (step: () => void) => {
    close();
    afterSheetClose(step);
  };
  const openChatFile = (file: ConversationFile) => closeThen(() => previewChatFile(file));
  const locateChatFile = ({ message_id: messageId }: ConversationFile) =>
    closeThen(() => void focusMessage(chat, { messageId: messageId ?? undefined }));
  const viewChatFilesInLibrary = () =>
    closeThen(() =>
      openAppSection({
        pathname: '/(tabs)/files',
        params: { source: conversationId, sourceTitle: name, sourceNonce: String(Date.now()) },
      }),
    );
  return (
    <ChatFilesSheet
      visible={visible}
      conversationId={conversationId}
      files={files}
      onClose={close}
      onOpenFile={openChatFile}
      onLocate={locateChatFile}
      onViewAll={incognito ? undefined : viewChatFilesInLibrary}
    />
  );
}
