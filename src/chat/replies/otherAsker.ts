import type { OpenChat } from '@/chat/openChat';
import { otherWriter } from '@/chat/state/isOwnMessage';
import type { Rows } from '@/chat/state/rowChanges';

/** Who else wants what the running reply does: its question is theirs, or a message that was sent into it. */
export function otherAsker(chat: OpenChat, rows: Rows) {
  const { rowId } = chat.run.get();
  const reply = rows.findLastIndex(({ id }) => id === rowId);
  const question = rows.findLastIndex(({ role }, place) => role === 'user' && (reply < 0 || place < reply));
  const asked = rows.slice(Math.max(0, question)).filter(({ role }) => role === 'user');
  return asked.map((row) => otherWriter(chat, row)).find(Boolean);
}
