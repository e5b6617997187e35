import {
  isDefinitelyOffline,
  subscribeDefiniteOffline,
  subscribeNetworkReconnect,
} from '@/api/connection/reconnects';
import type { HistoryMessage } from '@/cache/messages/historyPages';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { waitForRetry } from '@/cache/queryRetries';
import { readNewestPage, showSavedRows } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { chatOutbox, followOutbox } from '@/chat/outbox/chatOutbox';
import { isDelivered } from '@/chat/outbox/steerReceipts';
import { isNewChat, stillShown } from '@/chat/state/chatIdentity';
import { isLive } from '@/chat/state/run';
import { isLocalMessagePreparing } from '@/conversations/activity/localSends';
import { madeAt } from '@/conversations/transcript/localIds';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { ignoreFailure } from '@/lib/faults';
import { timestampMillis } from '@/lib/timestamps';

/** Failed messages may have arrived, too, if only the server's response was lost. */
export const isInDoubt = ({ status }: OutboxRow) => status === 'unconfirmed' || status === 'failed';

/** While a reply runs, the server lists the user's question before it is saved in the database. */
const isSaved = ({ db_id }: HistoryMessage) => db_id !== undefined && db_id !== null;

/** Returns which of the messages the server has. */
export const findArrived = async (chat: OpenChat, ids: readonly string[]) =>
  showAndListArrived(chat, ids, await readNewestPage(chat));

function showAndListArrived(
  chat: OpenChat,
  ids: readonly string[],
  history: readonly HistoryMessage[],
): ReadonlySet<string> {
  const delivered = new Set(
    history.flatMap((message) => (message.is_user && isDelivered(message) ? String(message.id) : [])),
  );
  const arrived = new Set(ids.filter((id) => delivered.has(id)));
  if (arrived.size) showSavedWhenIdle(chat, history);
  return arrived;
}

function showSavedWhenIdle(chat: OpenChat, history: readonly HistoryMessage[]) {
  const isIdle =
    chat.mounted &&
    !isLive(chat) &&
    !chat.run.get().reading &&
    !isLocalMessagePreparing(chat.conversationId.get());
  if (isIdle) showSavedRows(chat, history);
}

/** The server dates a message by the end of its reply, while ids made by this app contain the time of sending. */
const writtenAt = ({ id, timestamp }: HistoryMessage) => madeAt(String(id)) ?? timestampMillis(timestamp);

/** Later messages have arrived, perhaps with the same text, so the user decides whether to send this one again. */
function isOvertaken({ id, overtaken }: OutboxRow, history: readonly HistoryMessage[]) {
  const time = madeAt(id) ?? Number.POSITIVE_INFINITY;
  return overtaken || history.some((later) => later.is_user && isSaved(later) && writtenAt(later) > time);
}

/**
 * Checks whether unconfirmed messages have arrived. The others are sent again when the connection is back:
 * the server recognises a repeated message by its id.
 */
export function confirmOutbox(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  /** Messages that aren't checked again before something changes. */
  const checkedIds = new Set<string>();
  /** Set by a reconnect and cleared by sending again, in case the server can't handle one of the messages. */
  let mayResend = false;
  let isLoaded = false;
  let failures = 0;
  const isShown = stillShown(chat);

  async function check() {
    const outbox = chatOutbox(chat);
    const { items, ready } = outbox.state.get();
    if (ready && !isLoaded) {
      isLoaded = true;
      // Messages in doubt when the chat opens are treated as if the connection had just returned.
      if (items.some(isInDoubt)) mayResend = true;
    }
    // A message that is sent again has to be checked again if sending fails.
    for (const item of items) if (!isInDoubt(item)) checkedIds.delete(item.id);
    const candidates = items.filter((item) => isInDoubt(item) && !checkedIds.has(item.id));
    if (!candidates.length || isDefinitelyOffline()) return;
    for (const { id } of candidates) checkedIds.add(id);
    try {
      const history = await readNewestPage(chat);
      const ids = candidates.map(({ id }) => id);
      const arrived = showAndListArrived(chat, ids, history);
      failures = 0;
      const shouldResend = (row: OutboxRow) =>
        mayResend && row.status === 'unconfirmed' && !arrived.has(row.id) && !isOvertaken(row, history);
      const isAnyResent = candidates.some(shouldResend);
      if (isAnyResent) showSavedWhenIdle(chat, history);
      if (!arrived.size && !isAnyResent) return;
      await outbox.update((rows) =>
        rows.flatMap((row) => {
          if (!isInDoubt(row) || !ids.includes(row.id)) return row;
          if (arrived.has(row.id)) return [];
          return shouldResend(row) ? { ...row, status: 'queued' } : row;
        }),
      );
      mayResend = false;
    } catch (failure) {
      ignoreFailure(failure);
      for (const { id } of candidates) checkedIds.delete(id);
      failures += 1;
      await waitForRetry(failures);
      if (isShown()) void check();
    }
  }

  let checkedData: unknown;
  /** Cached messages may be outdated, so they only prompt a check on the server. */
  function checkNewlySaved() {
    const { data } = chat.historyQuery.get();
    if (data === checkedData) return;
    checkedData = data;
    const saved = new Set(
      data?.flatMap((message) => (isSaved(message) && isDelivered(message) ? String(message.id) : [])),
    );
    const savedItems = chatOutbox(chat)
      .state.get()
      .items.filter((item) => isInDoubt(item) && saved.has(item.id));
    for (const { id } of savedItems) checkedIds.delete(id);
    if (savedItems.length) void check();
  }

  const startCheck = () => void check();
  return combineUnsubscribes(
    subscribeNetworkReconnect(() => {
      checkedIds.clear();
      failures = 0;
      mayResend = true;
      startCheck();
    }),
    // Also called when the network disappears, but then nothing is checked.
    subscribeDefiniteOffline(startCheck),
    chat.historyQuery.subscribe(checkNewlySaved),
    followOutbox(chat, startCheck),
  );
}
