import { api } from '@/api/api';
import type { OpenChat } from '@/chat/openChat';
import { useChat } from '@/chat/state/ChatContext';
import { NEW_CHAT, stillShown } from '@/chat/state/chatIdentity';
import { applyContext } from '@/chat/state/conversationContext';
import { type ConversationFile, useConversationFiles } from '@/files/chat-files/useConversationFiles';
import { libraryFilePreview } from '@/files/libraryFilePreview';
import { type AttachmentViewer, useAttachmentViewer } from '@/files/useAttachmentViewer';
import { t } from '@/i18n/translation';
import { keyboard } from '@/platform/screen/keyboard';
import { openApp } from '@/render/cards/openApp';

/** A file has an id like "pending:42" while the assistant is writing it. */
const isFinished = (id: string | undefined) => Boolean(id) && !id?.startsWith('pending:');

/** The file that the chat is about; null if it isn't finished. */
async function loadContextFile(chat: OpenChat) {
  const isShown = stillShown(chat);
  if (!isFinished(chat.fileContext.get()?.id)) {
    const record = await api.getConversation(chat.conversationId.get());
    if (record && isShown() && isFinished(record.context_resource_id ?? '')) applyContext(chat, record);
  }
  const id = chat.fileContext.get()?.id;
  if (!id || !isFinished(id) || !isShown()) return null;
  const found = (await api.kbFilesByIds([id], { ownerId: chat.user.id })).find((file) => file.file_id === id);
  if (!found) throw new Error('file not found');
  return isShown() ? { id, ...found } : null;
}

async function openFileContext(chat: OpenChat, viewer: AttachmentViewer) {
  try {
    const file = await loadContextFile(chat);
    if (!file) return;
    const name = file.name || chat.fileContext.get()?.title || t('fileCard.kind_file');
    const { id: fileId, mime_type: mime, modified, size } = file;
    viewer.open(libraryFilePreview({ fileId, name, mime, modified, size }));
  } catch {
    chat.surroundings.toast.error(t('common.loadFailed'));
  }
}

export function useChatFiles() {
  const chat = useChat();
  const viewer = useAttachmentViewer();
  const id = chat.conversationId.use();
  const hasRows = chat.chatRows.use((rows) => rows.length > 0);
  const isAboutFile = chat.fileContext.use((file) => Boolean(file?.id));
  const { files, refetch } = useConversationFiles(id, hasRows && id !== NEW_CHAT);
  function previewChatFile(file: ConversationFile) {
    const { type, app_url, app_id, file_id, name, mime, updated_at, size, ext } = file;
    if (type === 'app') {
      if (app_url) openApp({ url: app_url, title: name, id: app_id ?? undefined });
    } else if (file_id) {
      viewer.open(
        libraryFilePreview({ fileId: file_id, name, mime, modified: updated_at, size, extension: ext }),
      );
    }
  }
  return {
    files,
    hasChatFiles: files.length > 0 || isAboutFile,
    previewChatFile,
    openChatFiles() {
      keyboard.dismiss();
      if (!files.length) return void openFileContext(chat, viewer);
      void refetch();
      const [singleFile] = files;
      if (singleFile && files.length === 1) previewChatFile(singleFile);
      else chat.openSheet.set('files');
    },
  };
}
