import type { OpenChat } from '@/chat/openChat';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import type { ReplyQuote } from '@/render/markup/replyQuote';
import { changeDraft } from './draft';
import { focusComposer } from './focusComposer';

const TAP_MS = 300;

export const clearTextSelection = ({ selectionClearToken }: OpenChat) =>
  selectionClearToken.set(selectionClearToken.get() + 1);

/** The parts of a split reply share one selection. For instance "u12" for a message and "a12" for a reply. */
export const selectionKey = ({ id, role, segmentOf = id }: ChatRow) =>
  `${role === 'user' ? 'u' : 'a'}${segmentOf}`;

/** Called when a touch ends. Only a short one clears the selection: a longer one selects text. */
export function clearSelectionByTap(chat: OpenChat) {
  if (Date.now() - chat.views.touchedAt < TAP_MS) clearTextSelection(chat);
}

export function quotePassage(chat: OpenChat, quote: ReplyQuote) {
  changeDraft(chat, { replyTo: quote });
  focusComposer(chat);
}
