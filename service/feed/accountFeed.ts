/*
 * Sends events to the open streams of an account and keeps a short log, from which a returning
 * client learns what to read again. `send` numbers and delivers a record through `sendRaw`, then
 * notes its effect; `missedSince` compares a client's position with these notes. The position goes
 * up by one for each record and is also the event's id. Streams live in memory, the logs in the
 * state.
 */
import type { EventStream } from '../core/eventStream';
import type { State } from '../features';
import type { FeedLog } from './state';

const KEPT_CHANGES = 500;

type FeedRecord = { type: string; conversation_id?: string } & Readonly<Record<string, unknown>>;

/** What a client that was away has to read again after an event. */
const CHANGES: Readonly<Record<string, { messages?: boolean; list?: boolean }>> = {
  user_message: { messages: true, list: true },
  user_message_withdrawn: { messages: true },
  conversation_message: { messages: true, list: true },
  stream_done: { messages: true, list: true },
  conversation_title: { list: true },
  history_imported: { list: true },
  threads_changed: { list: true },
};

export function createAccountFeed(state: State, changed: () => void) {
  const streams = new Map<EventStream, string>();

  const logOf = (accountId: string): FeedLog => {
    const known = state.feed.logs.find((one) => one.accountId === accountId);
    if (known) return known;
    // The current time is above every position handed out before a reset.
    const start = Date.now();
    const log = { accountId, position: start, keptFrom: start, changes: [] };
    state.feed.logs.push(log);
    return log;
  };

  const sendRaw = (accountId: string, record: FeedRecord) => {
    const log = logOf(accountId);
    log.position += 1;
    for (const [stream, owner] of streams) {
      if (owner === accountId) stream.send(record, String(log.position));
    }
    return log;
  };

  return {
    send(accountIds: Iterable<string>, record: FeedRecord) {
      const change = CHANGES[record.type];
      // The set keeps an account that is named twice from getting the record twice.
      for (const accountId of new Set(accountIds)) {
        const log = sendRaw(accountId, record);
        // Other types move the position too, but leave nothing to catch up on.
        if (!change) continue;
        log.changes.push({
          position: log.position,
          conversationId: change.messages ? (record.conversation_id ?? null) : null,
          list: change.list ?? false,
        });
        // With 501 changes at positions 11 to 511, the first one goes and `keptFrom` becomes 11. A
        // client at 11 has already had that change; one at 10 now counts as unknown.
        while (log.changes.length > KEPT_CHANGES) log.keptFrom = log.changes.shift()?.position ?? 0;
        changed();
      }
    },

    /** Sends a record without noting it for clients that are away. */
    sendRaw,

    /** What has changed since a position. For an unknown position only `list_changed` is set. */
    missedSince(accountId: string, cursor: string | undefined) {
      const log = logOf(accountId);
      // A missing or empty cursor becomes NaN, where `Number('')` would give 0. Comparisons with
      // NaN are false, so the position is unknown and `missed` stays empty.
      const position = Number(cursor || Number.NaN);
      const known = position >= log.keptFrom && position <= log.position;
      const missed = log.changes.filter((change) => change.position > position);
      return {
        cursor: String(log.position),
        list_changed: !known || missed.some((change) => change.list),
        reconcile_conversation_ids: known
          ? [...new Set(missed.flatMap((change) => change.conversationId ?? []))]
          : [],
      };
    },

    add: (stream: EventStream, accountId: string) => streams.set(stream, accountId),
    remove: (stream: EventStream) => streams.delete(stream),
    closeAll() {
      // The list is fixed before the first stream closes, so streams that leave the map meanwhile
      // don't affect the loop.
      for (const stream of [...streams.keys()]) stream.close();
    },
  };
}

export type AccountFeed = ReturnType<typeof createAccountFeed>;
