import type { OpenChat } from '@/chat/openChat';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import type { ReplyQuote } from '@/render/markup/messageMarkup';
import { changeDraft } from './draft';

/** A longer touch belongs to the selection itself. */
const TAP_MS = 300;

export const clearTextSelection = ({ selectionClearToken }: OpenChat) =>
  selectionClearToken.set(selectionClearToken.get() + 1);

/** The message that a text was selected in, as `onSelect` gets it. */
export const selectionKey = ({ id, role, segmentOf = id }: ChatRow) =>
  `${role === 'user' ? 'u' : 'a'}${segmentOf}`;

/** A quick tap beside selected text lets go of it. */
export function clearSelectionByTap(chat: OpenChat) {
  if (Date.now() - chat.views.touchedAt < TAP_MS) clearTextSelection(chat);
}

/** Puts a passage above the composer, which shows its beginning, for the next message. */
export function quotePassage(chat: OpenChat, quote: ReplyQuote) {
  changeDraft(chat, { replyTo: quote });
  chat.composerInput?.focus();
}
