import { persistOutboxFiles } from '@/cache/outbox/outboxFiles';
import { returnToComposer } from '@/chat/draft/returnToComposer';
import type { OpenChat } from '@/chat/openChat';
import { chatOutbox } from '@/chat/outbox/chatOutbox';
import { reportQueueSaveFailed } from '@/chat/outbox/outboxCallbacks';
import { deliveryOf } from '@/chat/outbox/steerReceipts';
import { forgetSteer, restoreSteers, steerRecords, takeReturnedSteers } from '@/chat/outbox/steerRecords';
import { isNewChat } from '@/chat/state/chatIdentity';
import { dropRows } from '@/chat/state/droppedRows';
import {
  replyEvent,
  STEER_RETURNED_EVENT,
  USER_MESSAGE_WITHDRAWN_EVENT,
} from '@/conversations/activity/chatEvents';
import { fromHistory } from '@/conversations/transcript/historyRows';
import { steerReceiptOf } from '@/conversations/transcript/rowRules';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { withdrawUserMessage } from './steerActions';

/** Puts messages that a reply ended without reading back into the outbox, from which they are sent again. */
export async function requeueReturnedSteers(chat: OpenChat, ids: readonly string[]) {
  const items = takeReturnedSteers(chat.user.id, chat.conversationId.get(), ids);
  if (!items.length) return;
  const outbox = chatOutbox(chat);
  const conversationId = chat.conversationId.get();
  try {
    const rows = await Promise.all(
      items.map(async (item) => ({
        ...item,
        files: await persistOutboxFiles(item.id, item.files),
        status: 'queued' as const,
        restoreBlocked: false,
      })),
    );
    const returned = new Set(rows.map(({ id }) => id));
    await outbox.update((waiting) => [...rows, ...waiting.filter(({ id }) => !returned.has(id))]);
    // Those behind the first one wait in the tray, because they would stand above it while it is answered.
    dropRows(
      conversationId,
      rows.slice(1).map(({ id }) => id),
    );
  } catch {
    reportQueueSaveFailed(chat);
    for (const item of items) await returnToComposer(chat, conversationId, item);
  }
}

let isWatchingReturns = false;

/** If a reply ends without reading a message while its chat is closed, the next visit sends that message. */
function watchReturnedSteers() {
  if (isWatchingReturns) return;
  isWatchingReturns = true;
  const markReturned = (ids: readonly string[] | null | undefined) => {
    for (const id of ids ?? []) {
      const record = steerRecords.get(id);
      if (record) record.delivery = 'returned';
    }
  };
  STEER_RETURNED_EVENT.subscribe(({ messageIds }) => markReturned(messageIds));
  replyEvent.subscribe((_, event) => {
    if (event.type === 'steer_returned') markReturned(event.client_message_ids);
    if (event.type === 'steer_applied' && event.client_message_id) forgetSteer(event.client_message_id);
  });
}

export function followSteers(chat: OpenChat): (() => void) | undefined {
  watchReturnedSteers();
  if (isNewChat(chat)) return undefined;
  const conversationId = chat.conversationId.get();
  const requeue = (ids: readonly string[]) => void requeueReturnedSteers(chat, ids);

  const returnedEarlier = () =>
    [...steerRecords].flatMap(([id, { delivery }]) => (delivery === 'returned' ? id : []));
  /** Saved messages also show which messages a reply hasn't read, in case the event was missed. */
  const requeueFromHistory = () => {
    const saved = (chat.historyQuery.get().data ?? []).map(fromHistory);
    const returned = saved.filter((row) => deliveryOf(steerReceiptOf(row)) === 'returned');
    requeue([...returnedEarlier(), ...returned.map(({ id }) => id)]);
    const readByReply = new Set(
      saved.flatMap(({ steers }) => steers?.map((point) => point.client_message_id) ?? []),
    );
    for (const id of readByReply) forgetSteer(id);
  };
  const stop = combineUnsubscribes(
    chat.historyQuery.subscribe(requeueFromHistory),
    STEER_RETURNED_EVENT.subscribe((event) => {
      if (event.conversationId === conversationId) requeue(event.messageIds);
    }),
    replyEvent.subscribe((id, event) => {
      if (id === conversationId && event.type === 'steer_returned') requeue(event.client_message_ids ?? []);
    }),
    USER_MESSAGE_WITHDRAWN_EVENT.subscribe((event) => {
      if (event.conversationId !== conversationId) return;
      // A message that the user didn't take back, but whose reply was stopped, is sent again.
      if (event.stopped) requeue([event.messageId]);
      else withdrawUserMessage(conversationId, event.messageId);
    }),
  );
  requeueFromHistory();
  void restoreSteers({ userId: chat.user.id, conversationId }).then(
    () => chat.mounted && requeueFromHistory(),
  );
  return stop;
}
