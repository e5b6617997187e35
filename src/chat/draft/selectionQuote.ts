import type { OpenChat } from '@/chat/openChat';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import type { ReplyQuote } from '@/render/markup/messageMarkup';
import { changeDraft } from './draft';

/** A longer touch changes the selection. */
const TAP_MS = 300;

export const clearTextSelection = ({ selectionClearToken }: OpenChat) =>
  selectionClearToken.set(selectionClearToken.get() + 1);

/** Identifies the message in which text was selected. */
export const selectionKey = ({ id, role, segmentOf = id }: ChatRow) =>
  `${role === 'user' ? 'u' : 'a'}${segmentOf}`;

/** A short tap outside the selection clears it. */
export function clearSelectionByTap(chat: OpenChat) {
  if (Date.now() - chat.views.touchedAt < TAP_MS) clearTextSelection(chat);
}

/** Quotes a passage in the next message. */
export function quotePassage(chat: OpenChat, quote: ReplyQuote) {
  changeDraft(chat, { replyTo: quote });
  chat.composerInput?.focus();
}
