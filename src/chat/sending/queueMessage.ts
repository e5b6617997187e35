import { persistOutboxFiles } from '@/cache/outbox/outboxFiles';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { changeDraft, clearDraft } from '@/chat/draft/draft';
import { returnToComposer } from '@/chat/draft/returnToComposer';
import { moveUpload } from '@/chat/draft/stagedUploads';
import type { OpenChat } from '@/chat/openChat';
import { chatOutbox } from '@/chat/outbox/chatOutbox';
import { reportQueueSaveFailed } from '@/chat/outbox/outboxCallbacks';
import { keepDraftFilesUntil } from '@/composer/drafts/composerDrafts';
import { selectionAsync } from '@/platform/screen/haptics';
import { keyboard } from '@/platform/screen/keyboard';
import { editedMessage } from './editedMessage';
import { visibleText } from './messageParts';
import { showInThreads } from './threadOfMessage';

/** Browsers keep files with these URLs only as long as the page is open. */
const isTemporaryUri = ({ uri }: { uri: string }) => /^(data|blob):/.test(uri);

async function storeInQueue(chat: OpenChat, message: OutboxRow, edited: OutboxRow | undefined) {
  // An unconfirmed message may have arrived, and the server would ignore a changed one with the same id.
  const mayHaveArrived = edited?.statusBeforeEdit === 'unconfirmed';
  const { id, replaces } = edited && !mayHaveArrived ? edited : { id: message.id, replaces: edited?.id };
  const files = await persistOutboxFiles(id, message.files);
  if (files.some(isTemporaryUri)) throw new Error('A file can not be kept');
  // Finished uploads are kept, so that no file is uploaded twice.
  files.forEach(({ uri }, index) => {
    const picked = message.files[index]?.uri ?? uri;
    moveUpload(chat, picked, uri);
  });
  const row: OutboxRow = {
    ...message,
    id,
    files,
    // Files that are already on the server aren't among those in the composer.
    blocks: edited?.blocks ?? message.blocks,
    replaces,
    status: 'queued',
  };
  await chatOutbox(chat).update((rows) => {
    if (!edited) return [...rows, row];
    const isEdited = (one: OutboxRow) => one.id === edited.id && one.status !== 'sending';
    if (!rows.some(isEdited)) throw new Error('The message is gone');
    return rows.map((one) => (isEdited(one) ? row : one));
  });
}

/** Chats in which a message is being stored: a second tap does nothing. */
const queueingChats = new WeakSet<OpenChat>();

/** Puts a message into the outbox, from which it is sent later. Returns false if that failed. */
export async function queueMessage(
  chat: OpenChat,
  message: OutboxRow,
  { fromComposer }: { fromComposer: boolean },
): Promise<boolean> {
  if (queueingChats.has(chat)) return false;
  const conversationId = chat.conversationId.get();
  const edited = fromComposer ? editedMessage(chat) : undefined;
  queueingChats.add(chat);
  const storing = storeInQueue(chat, message, edited);
  if (fromComposer) {
    keepDraftFilesUntil(storing);
    clearDraft(chat);
  }
  try {
    await storing;
    // An unused chat is in no list yet, and the user has to find the message again.
    if (chat.createdHere.get() && !chat.chatUsed)
      showInThreads(chat, visibleText(message), new Date().toISOString());
    void selectionAsync();
    keyboard.hideOnPhones();
    return true;
  } catch {
    reportQueueSaveFailed(chat);
    if (!fromComposer) return false;
    await returnToComposer(chat, conversationId, message);
    if (edited) changeDraft(chat, { edits: edited.id });
    return false;
  } finally {
    queueingChats.delete(chat);
  }
}
