import type { HistoryMessage } from '@/cache/messages/historyPages';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import type { OpenChat } from '@/chat/openChat';
import { settleAssistantBubble } from '@/chat/state/replyRows';
import { changeRows, type Rows } from '@/chat/state/rowChanges';
import { discardLocalUserMessage } from '@/conversations/activity/localSends';
import { settleConversationActivity } from '@/conversations/activity/replyEnds';
import { createStore } from '@/lib/store';
import { chatOutbox } from './chatOutbox';
import { isDelivered } from './steerReceipts';

/** Removes lost messages with their empty replies. No other reply is shown as running any more. */
function withoutTurns(rows: Rows, lost: ReadonlySet<string>): Rows {
  let isLost = false;
  return rows.flatMap((row) => {
    if (row.role === 'user') isLost = lost.has(row.id);
    const isRemoved = isLost && (row.role === 'user' || !row.text);
    return isRemoved ? [] : settleAssistantBubble(row);
  });
}

/** Messages for which no reply was requested yet, so that a lost connection doesn't concern them. */
export const sendsWithoutRequest = createStore<ReadonlySet<string>>(new Set());

/**
 * Called when the connection to a reply was lost. Messages that may not have arrived move from the transcript
 * to the tray above the composer. `history` shows which have arrived; null if it couldn't be read.
 */
export function settleUnconfirmedSends(chat: OpenChat, history: readonly HistoryMessage[] | null) {
  const outbox = chatOutbox(chat);
  const shownIds = new Set(chat.chatRows.get().flatMap(({ role, id }) => (role === 'user' ? id : [])));
  const isInDoubt = ({ id, status }: OutboxRow) =>
    status === 'unconfirmed' || (status === 'sending' && !sendsWithoutRequest.get().has(id));
  const inDoubt = outbox.state.get().items.filter((row) => isInDoubt(row) && shownIds.has(row.id));
  if (!inDoubt.length) return;

  const arrivedIds = new Set((history ?? []).filter(isDelivered).map(({ id }) => String(id)));
  const lostIds = new Set(inDoubt.flatMap(({ id }) => (arrivedIds.has(id) ? [] : id)));
  const inDoubtIds = new Set(inDoubt.map(({ id }) => id));
  const status = history ? 'failed' : 'unconfirmed';
  outbox
    .update((items) =>
      items.flatMap((item) => {
        if (!inDoubtIds.has(item.id)) return item;
        return lostIds.has(item.id) ? { ...item, status } : [];
      }),
    )
    // If the outbox can't be written, its messages are checked again on the next connection.
    .catch(() => {});
  if (!lostIds.size) return;
  const conversationId = chat.conversationId.get();
  for (const id of lostIds) discardLocalUserMessage(conversationId, id);
  settleConversationActivity(conversationId);
  changeRows(chat, (rows) => withoutTurns(rows, lostIds));
}
