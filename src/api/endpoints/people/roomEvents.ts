/*
 * Keeps a room's event stream open and hands its events to the subscriber. `readUntilUnsubscribed`
 * runs one `readStream` after another, with a pause between them. Every connection has its own
 * abort scope below the subscription's signal: a change of network ends just the connection, and
 * the loop opens a new one, while `abort` ends both. `isCurrent` is asked again after each wait,
 * since the account can change meanwhile.
 */
import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { url } from '@/api/origins/apiAddress';
import { subscribeApiRoute } from '@/api/origins/apiOrigins';
import type { RoomEvent } from '@/api/records/room';
import { path } from '@/api/request/callPaths';
import { createStreamToken } from '@/api/request/tokens/streamToken';
import { session } from '@/api/session/session';
import { type AbortScope, createAbortScope } from '@/lib/abortScope';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { streamingRequest } from '@/platform/network/streamingRequest';
import { noteCreditUnitFrom } from '@/usage/credits/creditUnit';
import { createRoomEventDecoder } from './roomEventDecoder';

const FIRST_RETRY_MS = 1000;
const LONGEST_RETRY_MS = 15_000;

/** Calls `onDrop` whenever the stream ends, and reconnects with growing delays until another account signs in. */
export function subscribeRoom(
  roomId: string,
  onEvent: (event: RoomEvent) => void,
  onDrop?: () => void,
): { abort(): void } {
  const ownerId = session.getUserId();
  const subscription = new AbortController();
  const isCurrent = () => !subscription.signal.aborted && session.getUserId() === ownerId;
  let retryMs = FIRST_RETRY_MS;
  let retryTimer: ReturnType<typeof setTimeout> | undefined;
  let connection: AbortScope | undefined;
  const streamToken = createStreamToken();

  // After a change of network or server, the old connection can be dead without reporting an error.
  const dropConnection = () => connection?.abort();
  const unsubscribe = combineUnsubscribes(
    subscribeNetworkReconnect(dropConnection),
    subscribeApiRoute(dropConnection),
  );

  async function readStream() {
    connection = createAbortScope(subscription.signal);
    // Read anew for each connection, so that a token refreshed by `makeReady` is used.
    const token = session.getAccessToken();
    const answer = await streamingRequest({
      url: url(path`/rooms/${roomId}/stream`),
      headers: { Accept: 'text/event-stream', ...(token && { Authorization: `Bearer ${token}` }) },
      signal: connection.signal,
    });
    noteCreditUnitFrom(answer.headers);
    streamToken.noteStatus(answer.status);

    const feed = createRoomEventDecoder((event) => {
      if (!isCurrent()) return;
      // An event proves that the connection works, so the next drop starts again with the short
      // delay. Merely connecting doesn't reset it.
      retryMs = FIRST_RETRY_MS;
      onEvent(event);
    });
    for await (const piece of answer.text) {
      if (!isCurrent()) return;
      // The body of a refusal is read to its end but not decoded.
      if (answer.status === 200) feed(piece);
    }
    // The server may close the stream right after an event, without the blank line that ends it.
    feed('\n\n');
  }

  async function readUntilUnsubscribed() {
    await streamToken.makeReady();
    while (isCurrent()) {
      // A failed connection and a normal end are treated alike: both lead to `onDrop` and a retry.
      await readStream().catch(() => {});
      connection?.cleanup();
      if (!isCurrent()) return;
      onDrop?.();
      await new Promise<void>((resolve) => {
        retryTimer = setTimeout(resolve, retryMs);
      });
      // Without events the waits are 1000, 2000, 4000, 8000 and then 15000 ms, as 16000 is over
      // the limit.
      retryMs = Math.min(retryMs * 2, LONGEST_RETRY_MS);
      await streamToken.makeReady();
    }
  }
  // Covers the end through a change of account, where nobody may call `abort`.
  void readUntilUnsubscribed().finally(unsubscribe);

  return {
    abort() {
      subscription.abort();
      // With the timer cleared, a waiting loop never resumes and its `finally` doesn't run, so the
      // listeners must be removed here as well.
      clearTimeout(retryTimer);
      unsubscribe();
    },
  };
}
