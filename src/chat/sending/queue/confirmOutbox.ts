/*
 * Removes messages in doubt from the outbox once the newest page of the history shows them as
 * delivered. Network changes and the outbox itself prompt a check, and the checks share a set of
 * ids so that the same message isn't looked up again and again.
 */
import {
  isDefinitelyOffline,
  subscribeDefiniteOffline,
  subscribeNetworkReconnect,
} from '@/api/connection/reconnects';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { readNewestPage, showSavedRows } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/opening/chatIdentity';
import { isDelivered } from '@/chat/sending/steering/steerReceipts';
import { isLocalMessagePreparing } from '@/conversations/activity/localSends';
import { chatOutbox, followOutbox } from './chatOutbox';

const isInDoubt = ({ status }: OutboxRow) => status === 'unconfirmed' || status === 'failed';

/** Looks into the saved messages for those that may have arrived after all. */
export function confirmOutbox(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const checked = new Set<string>();

  async function check() {
    const outbox = chatOutbox(chat);
    const { items } = outbox.state.get();
    // One that goes out again is looked for again when that fails too.
    for (const item of items) if (!isInDoubt(item)) checked.delete(item.id);
    const candidates = items.filter((item) => isInDoubt(item) && !checked.has(item.id));
    if (!candidates.length || isDefinitelyOffline()) return;
    // Marked before the wait, so that a check starting meanwhile skips these messages.
    for (const { id } of candidates) checked.add(id);
    try {
      const history = await readNewestPage(chat);
      const delivered = new Set(
        history.flatMap((message) => (message.is_user && isDelivered(message) ? String(message.id) : [])),
      );
      // The ids stay marked here, so a message that wasn't found waits for a reconnect or a change
      // of its status.
      if (!candidates.some(({ id }) => delivered.has(id))) return;
      const isQuiet =
        chat.mountedRef &&
        !chat.liveReply.get() &&
        !chat.streamRef &&
        !isLocalMessagePreparing(chat.conversationId.get());
      if (isQuiet) showSavedRows(chat, history);
      // The status is tested again, since a message may have changed during the read: one that is
      // now being edited stays.
      await outbox.update((rows) => rows.filter((row) => !(isInDoubt(row) && delivered.has(row.id))));
    } catch {
      // Nothing is repeated here, but the next prompt may look for these messages again.
      for (const { id } of candidates) checked.delete(id);
    }
  }

  const run = () => void check();
  const stops = [
    subscribeNetworkReconnect(() => {
      checked.clear();
      run();
    }),
    subscribeDefiniteOffline(run),
    followOutbox(chat, run),
  ];
  // A check that is already running still finishes.
  return () => {
    for (const stop of stops) stop();
  };
}
