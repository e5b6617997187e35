import type { OpenChat } from '@/chat/openChat';
import { otherWriter } from '@/chat/state/isOwnMessage';
import type { Rows } from '@/chat/state/rowChanges';

/** Who else wants what the running reply does: its question is theirs, or a message that was sent into it. */
export function otherAsker(chat: OpenChat, rows: Rows) {
  const { rowId } = chat.run.get();
  const place = rows.findIndex(({ id }) => id === rowId);
  const isAsked = ({ role }: Rows[number]) => role === 'user';
  const question = rows.slice(0, place < 0 ? undefined : place).findLast(isAsked);
  const later = place < 0 ? [] : rows.slice(place).filter(isAsked);
  for (const row of question ? [question, ...later] : later) {
    const writer = otherWriter(chat, row);
    if (writer) return writer;
  }
  return undefined;
}
