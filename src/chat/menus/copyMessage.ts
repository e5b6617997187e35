import type { OpenChat } from '@/chat/openChat';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { saidInReply } from '@/conversations/transcript/replyMarks';
import { copyText } from '@/platform/system/clipboard';
import { messageToHtml } from '@/render/markdown/messageToHtml';
import { messageToPlainText } from '@/render/markdown/messageToPlainText';
import { tellCopied } from '@/ui/controls/tellCopied';

const COPIED_MS = 2000;

/** What stands in a message; for a stopped reply only what it says. */
export const writtenIn = ({ role, text = '' }: Pick<ChatRow, 'role' | 'text'>): string =>
  role === 'user' ? text : saidInReply(text);

/** A message as people read it. */
export const cleanMsgText = (row: Pick<ChatRow, 'role' | 'text'>): string =>
  messageToPlainText(writtenIn(row), row.role === 'user' ? 'user' : 'assistant').trim();

let timer: ReturnType<typeof setTimeout> | undefined;

/** Copies a reply, and says so at its button for a moment. */
export async function copyMessage({ copiedRowId }: OpenChat, rowId: string, reply: string) {
  const text = saidInReply(reply);
  try {
    await copyText(messageToPlainText(text), messageToHtml(text));
  } catch {
    // Nothing was copied: the button says nothing else.
    return;
  }
  tellCopied();
  clearTimeout(timer);
  copiedRowId.set(rowId);
  timer = setTimeout(() => copiedRowId.set(null), COPIED_MS);
}
