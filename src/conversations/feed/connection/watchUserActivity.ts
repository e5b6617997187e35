import { packResumeProofs, type ResumeBase } from '@/api/endpoints/chat/resumeProofs';
import { apiRoot } from '@/api/origins/apiOrigins';
import { session } from '@/api/session/session';
import { ACTIVITY_CLIENT_ID } from '@/conversations/activity/detailedStreams';
import { readRecords } from '@/conversations/streams/eventRecords';
import { createStreamWatch } from '@/conversations/streams/streamWatch';
import { noteFault } from '@/lib/faults';
import { isRecord } from '@/lib/isRecord';
import { streamingRequest } from '@/platform/network/streamingRequest';
import { noteCreditUnitFrom } from '@/usage/credits/creditUnit';
import { type FeedRecord, skipUntilSnapshot } from './skipUntilSnapshot';

/** Longest resume data in the URL, because proxies refuse long URLs. */
const MAX_PROOFS_LENGTH = 1500;
const IDLE_TIMEOUT_MS = 50_000;
const MAX_OPEN_MS = 240_000;
const MAX_TEXT_LENGTH = 512_000;

/** "renew" means that the connection was open for long enough, and that the next one should follow at once. */
export type FeedEnd =
  | { reason: 'ended' | 'aborted' | 'renew' | 'signed-out' }
  | { reason: 'failed'; message: string; status?: number };

type FeedWatch = {
  cursor: string | null;
  /** What is shown of running replies, the most important first, so that the server sends only the rest. */
  resume: ReadonlyMap<string, ResumeBase>;
  onOpen(): void;
  /** Called for everything that arrives, including text that only keeps the connection open. */
  onHeard(): void;
  onRecord(record: FeedRecord): void;
  /** Called exactly once, after this function has returned. No other callback follows. */
  onClose(end: FeedEnd): void;
};

/** Opens the account's event stream. */
export function watchUserActivity(options: FeedWatch): { abort(): void } {
  const { cursor } = options;
  const watch = createStreamWatch();
  let closed = false;

  function close(end: FeedEnd) {
    if (closed) return;
    closed = true;
    clearTimeout(lifetime);
    watch.stop();
    options.onClose(end);
  }
  const lifetime = setTimeout(() => close({ reason: 'renew' }), MAX_OPEN_MS);
  const fail = (message: string, status?: number) => close({ reason: 'failed', message, status });

  async function read() {
    const accessToken = session.getAccessToken();
    if (closed) return;
    if (!accessToken) return close({ reason: 'signed-out' });

    const { proofs, proven } = packResumeProofs(options.resume, MAX_PROOFS_LENGTH);
    const query = new URLSearchParams({
      ...(cursor && { cursor }),
      client_id: ACTIVITY_CLIENT_ID,
      ...(proven.size > 0 && { resume: JSON.stringify(proofs) }),
    });
    const handleRecord = skipUntilSnapshot(proven, options.onRecord);
    let hasSnapshot = false;
    let textSinceSnapshot = 0;

    watch.expectWithin(IDLE_TIMEOUT_MS, 'Activity stream idle timeout');
    const { status, headers, text } = await streamingRequest({
      url: `${apiRoot()}/session/events?${query}`,
      headers: {
        Accept: 'text/event-stream',
        Authorization: `Bearer ${accessToken}`,
        ...(cursor && { 'Last-Event-ID': cursor }),
      },
      signal: watch.signal,
    });
    if (closed) return;
    if (status >= 400) return fail(`Activity stream failed (HTTP ${status})`, status);
    noteCreditUnitFrom(headers);
    options.onOpen();

    await readRecords(
      text,
      ({ id, value }) => {
        if (closed) return;
        // The next connection starts with a snapshot, which contains what this one could not apply.
        const failOnRecord = () => fail('Activity event could not be applied');
        if (!isRecord(value)) return failOnRecord();
        try {
          handleRecord({ ...value, id: value.id ?? id });
          hasSnapshot ||= value.type === 'snapshot';
        } catch (fault) {
          noteFault(fault);
          failOnRecord();
        }
      },
      (piece) => {
        if (closed) return;
        watch.expectWithin(IDLE_TIMEOUT_MS, 'Activity stream idle timeout');
        options.onHeard();
        if (hasSnapshot) textSinceSnapshot += piece.length;
        if (textSinceSnapshot >= MAX_TEXT_LENGTH) close({ reason: 'renew' });
      },
    );
    close({ reason: 'ended' });
  }
  // Deferred, so that the caller has the handle before the first callback.
  setTimeout(() => read().catch(() => fail(watch.reason() ?? 'Activity stream network error')), 0);

  return { abort: () => close({ reason: 'aborted' }) };
}
