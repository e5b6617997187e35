/*
 * Turns a message into the text and HTML that go to the clipboard, and marks the copied row for a
 * moment. `copyMessage` handles a single reply; the text helpers and the error toast are exported
 * for copying and sharing several messages.
 */
import type { OpenChat } from '@/chat/openChat';
import { perChat } from '@/chat/state/perChat';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { withoutStopMark } from '@/conversations/transcript/replyMarks';
import { t } from '@/i18n/translation';
import { copyText } from '@/platform/system/clipboard';
import { messageToHtml } from '@/render/plain-text/messageToHtml';
import { messageToPlainText } from '@/render/plain-text/messageToPlainText';
import { announceCopied } from '@/ui/controls/announceCopied';

const COPIED_MS = 2000;

/**
 * Only replies lose their stop mark. What a user typed is returned untouched, even if it looks
 * like one.
 */
export const textOfMessage = ({ role, text = '' }: Pick<ChatRow, 'role' | 'text'>): string =>
  role === 'user' ? text : withoutStopMark(text);

export const cleanMsgText = (row: Pick<ChatRow, 'role' | 'text'>): string =>
  messageToPlainText(textOfMessage(row), row.role === 'user' ? 'user' : 'assistant').trim();

/** The timer that hides the tick on the copy button. */
const tickTimer = perChat((): { timer?: ReturnType<typeof setTimeout> } => ({}));

/** Android's error text isn't shown, because it is written for developers. */
export const showCopyFailed = ({ surroundings }: OpenChat) =>
  surroundings.toast.errorAsWritten(t('errors.generic'));

export async function copyMessage(chat: OpenChat, rowId: string, reply: string) {
  const text = withoutStopMark(reply);
  try {
    await copyText(messageToPlainText(text), messageToHtml(text));
  } catch {
    return showCopyFailed(chat);
  }
  announceCopied();
  const tick = tickTimer(chat);
  // Without this, a second copy after 1500 ms would lose its tick after 500 ms, when the first
  // timer fires.
  clearTimeout(tick.timer);
  chat.copiedRowId.set(rowId);
  tick.timer = setTimeout(() => chat.copiedRowId.set(null), COPIED_MS);
}
