import {
  applyResumeDelta,
  type ResumeBase,
  resumeQuery,
  snapshotResumeBase,
} from '@/api/endpoints/chat/resumeProofs';
import { apiRoot } from '@/api/origins/apiOrigins';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { session } from '@/api/session/session';
import { openDetailedStream } from '@/conversations/activity/detailedStreams';
import { eventState, readStreamEvent } from '@/conversations/reply/streamEvents';
import { readRecords } from '@/conversations/streams/eventRecords';
import { createStreamWatch } from '@/conversations/streams/streamWatch';
import { safely } from '@/lib/faults';
import { isRecord } from '@/lib/isRecord';
import { encodeUriPart } from '@/lib/uriPart';
import { streamingRequest } from '@/platform/network/streamingRequest';
import { noteCreditUnitFrom } from '@/usage/credits/creditUnit';
import type { StreamHandle, StreamListener } from './runSession';

const IDLE_MS = 50_000;

type JoinOptions = StreamListener & {
  conversationId: string;
  /** What is already shown of the reply, so that the server sends only the rest. */
  resume?: ResumeBase;
  /** The server closes the older of two streams with the same key. */
  streamKey?: string;
  /** Called with the text of the reply so far, before `onEvent`. */
  onState?: (text: string) => void;
};

/** The server leaves out of a snapshot what the client already has. Adds that part again. */
function wholeEvent(value: unknown, shownBefore: ResumeBase | undefined): unknown {
  if (!isRecord(value) || value.type !== 'state') return value;
  return isRecord(value.state)
    ? { ...value, state: applyResumeDelta(value.state, shownBefore) }
    : applyResumeDelta(value, shownBefore);
}

/** Reads a reply that is already running. */
export function joinSession(options: JoinOptions): StreamHandle {
  const { conversationId, streamKey } = options;
  const ownerId = session.getUserId();
  const shownBefore = snapshotResumeBase(options.resume);
  const releaseStream = openDetailedStream(conversationId);
  const watch = createStreamWatch();
  let closed = false;
  let lastActivityAt = 0;

  function close(message?: string) {
    if (closed) return;
    closed = true;
    releaseStream();
    watch.stop();
    if (message !== undefined) safely(() => options.onError(new Error(message)));
    options.onClose();
  }

  function handleEvent(value: unknown) {
    const event = closed ? undefined : readStreamEvent(wholeEvent(value, shownBefore));
    if (!event) return;
    const isOver = event.type === 'no_stream' || event.type === 'superseded';
    if (isOver || session.getUserId() !== ownerId) return close();
    safely(() => {
      if (event.type === 'state') options.onState?.(eventState(event).partial_content ?? '');
      if (!closed) options.onEvent(event);
    });
  }

  async function read() {
    await ensureValidAccessToken();
    const accessToken = session.getAccessToken();
    if (!accessToken || closed || session.getUserId() !== ownerId) return close();
    const query = new URLSearchParams({
      ...resumeQuery(shownBefore),
      ...(ownerId && { user_id: ownerId }),
      ...(streamKey && { stream_key: streamKey }),
    }).toString();
    const address = `${apiRoot()}/session/join-stream/${encodeUriPart(conversationId)}`;
    const onActivity = () => {
      lastActivityAt = Date.now();
      watch.expectWithin(IDLE_MS, 'Reconnect idle timeout');
    };

    watch.expectWithin(IDLE_MS, 'Reconnect idle timeout');
    try {
      const { status, headers, text } = await streamingRequest({
        url: query ? `${address}?${query}` : address,
        headers: { Accept: 'text/event-stream', Authorization: `Bearer ${accessToken}` },
        signal: watch.signal,
      });
      noteCreditUnitFrom(headers);
      if (status >= 400) return close(`Reconnect failed (HTTP ${status})`);
      await readRecords(text, ({ value }) => handleEvent(value), onActivity);
      close();
    } catch {
      close(watch.reason() ?? 'Reconnect network error');
    }
  }
  // Deferred, so that the caller has the handle before the first callback.
  setTimeout(read, 0);

  // The message was sent long ago, so there is nothing more to abort.
  const abort = () => close();
  return { abort, abandon: abort, lastActivityAt: () => lastActivityAt, isClosed: () => closed };
}
