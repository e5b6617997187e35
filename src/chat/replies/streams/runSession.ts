import {
  AI_DATA_CONSENT_REQUIRED,
  apiErrorCode,
  isTemporaryStatus,
  PHONE_VERIFICATION_REQUIRED,
} from '@/api/request/apiError';
import { requestAiDataConsent, requestPhoneVerification } from '@/api/request/gates/gateRequesters';
import { ensureValidAccessToken, replaceToken } from '@/api/request/tokens/tokenLifecycle';
import { session } from '@/api/session/session';
import { openDetailedStream } from '@/conversations/activity/detailedStreams';
import { readStreamEvent, type StreamEvent } from '@/conversations/reply/streamEvents';
import { readRecords } from '@/conversations/streams/eventRecords';
import { createStreamWatch, type StreamWatch } from '@/conversations/streams/streamWatch';
import { safely } from '@/lib/faults';
import { parseJson } from '@/lib/parseJson';
import { streamingRequest } from '@/platform/network/streamingRequest';
import { wakeInBackground } from '@/platform/system/wakeInBackground';
import { noteCreditUnitFrom } from '@/usage/credits/creditUnit';
import { type RunRequest, runAddress, runBody, runHeaders } from './runRequest';

const MOST_RETRIES = 3;
const FIRST_RETRY_MS = 800;
const LONGEST_RETRY_MS = 6000;
/** A stream that has sent nothing for this long counts as broken. The server sends signs of life more often. */
const IDLE_MS = 45_000;
/** How long the server may take to begin its response. */
const HEADERS_MS = 15_000;
const ERROR_TEXT_LENGTH = 200;

export type StreamListener = {
  onEvent(event: StreamEvent): void;
  /** Called at most once, before `onClose`. */
  onError(error: Error): void;
  /** Called exactly once. */
  onClose(): void;
};

export type RunOptions = RunRequest &
  StreamListener & {
    clientMsgId?: string;
    onRequestSent?: () => void;
    onAccepted?: () => void;
    onRejected?: () => void;
  };

export type StreamHandle = {
  /** Closes the connection at once, even if the message hasn't reached the server yet. */
  abort(): void;
  /** Stops listening. The message is still sent, and the reply continues on the server. */
  abandon(): void;
  /** In milliseconds; 0 if nothing has been received yet. */
  lastActivityAt(): number;
  isClosed(): boolean;
};
type RunHandle = StreamHandle & { clientMsgId: string };

/** How an attempt ended. Only a "broken" one is retried. */
type Ending =
  | { kind: 'end' }
  | { kind: 'failed'; message: string }
  | { kind: 'broken'; reason: string }
  /** The server asks for a consent or a verification, even if the device has stored one. */
  | { kind: 'gated'; code: string };

/** What the user may have to agree to or prove first, by the server's error code. */
const GATES: readonly [code: string, ask: (options: { force: boolean }) => Promise<boolean>][] = [
  [PHONE_VERIFICATION_REQUIRED, requestPhoneVerification],
  [AI_DATA_CONSENT_REQUIRED, requestAiDataConsent],
];

export const newClientMessageId = () =>
  `m-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 10)}`;

const failedToSend = (error: unknown): Ending => ({
  kind: 'failed',
  message: error instanceof Error ? error.message : String(error),
});

/** Sends a message to the server, and reads the reply from the response. */
export function runSession(options: RunOptions): RunHandle {
  const { conversationId, clientMsgId = newClientMessageId() } = options;
  const ownerId = session.getUserId();
  const signedIn = Boolean(session.getAccessToken());
  const releaseStream = signedIn ? openDetailedStream(conversationId) : () => {};

  let closed = false;
  let abandoned = false;
  let eventSeen = false;
  let verdict: 'accepted' | 'rejected' | null = null;
  let lastActivityAt = 0;
  let currentWatch: StreamWatch | null = null;
  /** The running request was answered and isn't sent again, so the server has the message or has refused it. */
  let hasFinalAnswer = false;
  let refusedToken: string | null = null;
  let endPause = () => {};
  const remainingGates = new Map(GATES);

  function close(message?: string) {
    if (closed) return;
    closed = true;
    releaseStream();
    currentWatch?.stop();
    endPause();
    if (message !== undefined) safely(() => options.onError(new Error(message)));
    options.onClose();
  }

  function noteVerdict(status: number, accepted: string | undefined) {
    if (verdict) return;
    if (accepted === '0') {
      verdict = 'rejected';
      safely(() => options.onRejected?.());
    } else if (accepted === '1' && status >= 200 && status < 300) {
      verdict = 'accepted';
      safely(() => options.onAccepted?.());
    }
  }

  async function attempt(): Promise<Ending> {
    // The token may have expired. If the device's clock is wrong, only a 401 from the server shows that.
    await (refusedToken ? replaceToken(refusedToken) : ensureValidAccessToken()).catch(() => {});
    const accessToken = session.getAccessToken();
    if (closed) return { kind: 'end' };
    if (!accessToken || session.getUserId() !== ownerId)
      return { kind: 'failed', message: 'Session changed' };

    const request = {
      url: runAddress(options, ownerId),
      method: 'POST',
      headers: runHeaders(accessToken),
      body: runBody(options, clientMsgId),
    };
    options.onRequestSent?.();

    const watch = createStreamWatch();
    currentWatch = watch;
    watch.expectWithin(HEADERS_MS, 'no response');
    const broken = (otherwise: string): Ending => ({ kind: 'broken', reason: watch.reason() ?? otherwise });
    let errorText = '';
    try {
      const { status, headers, text } = await streamingRequest({ ...request, signal: watch.signal });
      watch.expectWithin(IDLE_MS, 'idle timeout');
      noteCreditUnitFrom(headers);
      if (closed) return { kind: 'end' };
      noteVerdict(status, headers['x-qel-message-accepted']);
      const mayRetry =
        (isTemporaryStatus(status) || (status === 401 && !refusedToken)) && verdict !== 'rejected';
      if (status === 401) refusedToken = accessToken;
      // After an error that may be retried, such as 503, the server doesn't have the message.
      hasFinalAnswer = !mayRetry;
      if (abandoned && !mayRetry) return { kind: 'end' };

      if (status >= 400) {
        for await (const piece of text) errorText += piece;
        if (mayRetry) return broken(`HTTP ${status}`);
        const code = status === 403 && verdict !== 'rejected' && apiErrorCode(parseJson(errorText));
        if (code && remainingGates.has(code)) return { kind: 'gated', code };
        const details = errorText && `: ${errorText.slice(0, ERROR_TEXT_LENGTH)}`;
        return { kind: 'failed', message: `Stream failed (HTTP ${status})${details}` };
      }
      await readRecords(
        text,
        ({ value }) => {
          if (closed) return;
          if (session.getUserId() !== ownerId) return close('Session changed');
          eventSeen = true;
          const event = readStreamEvent(value);
          if (event) safely(() => options.onEvent(event));
        },
        () => {
          lastActivityAt = Date.now();
          watch.expectWithin(IDLE_MS, 'idle timeout');
        },
      );
      return { kind: 'end' };
    } catch {
      return broken(hasFinalAnswer ? 'network drop' : 'network error');
    } finally {
      hasFinalAnswer = false;
      watch.stop();
    }
  }

  const pause = (ms: number) =>
    new Promise<void>((resolve) => {
      const timer = setTimeout(resolve, ms);
      wakeInBackground(ms, resolve);
      endPause = () => {
        clearTimeout(timer);
        resolve();
      };
    });

  async function run() {
    if (!signedIn) return close('Not authenticated');
    if (!(await requestPhoneVerification())) return close(PHONE_VERIFICATION_REQUIRED);
    if (closed) return;
    if (!(await requestAiDataConsent())) return close(AI_DATA_CONSENT_REQUIRED);

    for (let retries = 0; !closed; retries += 1) {
      const ending = await attempt().catch(failedToSend);
      if (closed || ending.kind === 'end') return close();
      if (ending.kind === 'failed') return close(ending.message);
      if (ending.kind === 'gated') {
        const { code } = ending;
        const ask = remainingGates.get(code);
        remainingGates.delete(code);
        if (!(await ask?.({ force: true }))) return close(code);
        continue;
      }
      const { reason } = ending;
      if (verdict === 'rejected') return close(`Request rejected (${reason})`);
      // A retry would repeat text that is already on screen. The caller reads the saved messages instead.
      if (eventSeen) {
        return close(`Connection lost (${reason}). The reply may be incomplete — please send again.`);
      }
      if (retries === MOST_RETRIES) {
        return close(`Could not reach the server (${reason}). Check your connection.`);
      }
      await pause(Math.min(LONGEST_RETRY_MS, FIRST_RETRY_MS * 2 ** retries));
    }
  }
  // Deferred, so that the caller has the handle before the first callback. Not by a timer, because Android
  // stops timers in the background.
  queueMicrotask(run);

  return {
    clientMsgId,
    abort: () => close(),
    abandon() {
      if (eventSeen || hasFinalAnswer) close();
      else abandoned = true;
    },
    lastActivityAt: () => lastActivityAt,
    isClosed: () => closed,
  };
}
