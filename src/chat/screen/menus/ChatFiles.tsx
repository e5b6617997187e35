import { useState } from 'react';
import { useThreadFacts } from '@/chat/conversation/threadFacts';
import { useChatFiles } from '@/chat/menus/chatFiles';
import { focusMessage } from '@/chat/scrolling/focusMessage';
import { useChat } from '@/chat/state/ChatContext';
import { ChatFilesSheet } from '@/files/chat-files/ChatFilesSheet';
import { libraryFileRef } from '@/files/chat-files/chatFileMenu';
import type { ConversationFile } from '@/files/chat-files/useConversationFiles';
import { openAppSection } from '@/navigation/openRoutes';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { ShareWorkSheet, type WorkToShare } from '@/sharing/ShareWorkSheet';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';

function shareableWork(file: ConversationFile): WorkToShare {
  const { file_id, app_id, app_url, name } = file;
  if (file_id) return { kind: 'file', file: libraryFileRef(file, file_id) };
  return app_id
    ? { kind: 'app', id: app_id, title: name }
    : { kind: 'link', link: { title: name, url: app_url ?? '' } };
}

/** The sheet with all files and apps that were made or sent in the chat. */
export function ChatFiles() {
  const chat = useChat();
  const visible = chat.openSheet.use((sheet) => sheet === 'files');
  const conversationId = chat.conversationId.use();
  const { files, previewChatFile } = useChatFiles();
  const { incognito, name } = useThreadFacts();
  const isGuest = chat.memberRole.use(isGuestRole);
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
  const [shared, setShared] = useState<ConversationFile | null>(null);
  return (
    <>
      <ChatFilesSheet
        visible={visible}
        conversationId={conversationId}
        files={files}
        onClose={close}
        onOpenFile={openChatFile}
        onLocate={locateChatFile}
        onShareAccess={isGuest ? undefined : setShared}
        onViewAll={incognito ? undefined : viewChatFilesInLibrary}
      />
      <ShareWorkSheet
        work={visible && shared ? shareableWork(shared) : null}
        onClose={() => setShared(null)}
        onLeave={close}
      />
    </>
  );
}
