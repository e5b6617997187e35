import { giveBack } from '@/chat/composer-bar/draft';
import type { OpenChat } from '@/chat/openChat';
import { messageOf } from '@/chat/sending/messageParts';
import { isIncognito } from '@/chat/sending/queue/chatOutbox';

/** The chat is left while one of its questions is being edited: the new text waits in the composer. */
export const keepEdit = (chat: OpenChat) => () => {
  const edit = chat.editTarget.get();
  if (!edit || isIncognito(chat)) return;
  const text = (edit.typed ?? edit.text).trim();
  const isNew = edit.error !== undefined || text !== edit.text.trim();
  if (text && isNew) giveBack(chat, chat.conversationId.get(), messageOf(chat, { text }));
};
