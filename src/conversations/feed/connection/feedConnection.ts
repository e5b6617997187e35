/*
 * Keeps a single event stream open for an account while the app is active, passes its records to
 * `handleEnvelope` and decides when to connect again. `connect` waits for a token and opens the
 * stream at the stored cursor; when the stream closes, `onClose` leads to `reconnectAfter`, which
 * sets the timer for the next attempt. The cursor moves only once a record is done, so a
 * connection made after a gap gets that record again. Callbacks and awaited work compare their
 * generation first, because `close` may have run in between.
 */
import type { ResumeBase } from '@/api/endpoints/chat/resumeProofs';
import { isTemporaryStatus } from '@/api/request/apiError';
import { createStreamToken } from '@/api/request/tokens/streamToken';
import {
  getChatActivitySnapshot,
  setChatActivityConnection,
  setChatActivityCursor,
} from '@/conversations/activity/activityStore';
import type { AccountFeed } from '@/conversations/feed/accountFeed';
import { type FeedGap, handleEnvelope } from '@/conversations/feed/activityEnvelopes';
import { reconcileActiveConversations } from '@/conversations/feed/running-replies/checkReplies';
import { activityResumeBase } from '@/conversations/feed/running-replies/replyStatus';
import { resyncConversation } from '@/conversations/feed/running-replies/resyncReply';
import { appState } from '@/platform/system/appState';
import { appQuiescing } from '@/update/calm/quiescence';
import { syncAttachedStreams } from './attachedStreams';
import type { FeedRecord } from './skipUntilSnapshot';
import { type FeedEnd, watchUserActivity } from './watchUserActivity';

const FIRST_RETRY_MS = 500;
const MAX_RETRY_MS = 15_000;
const MAX_DOUBLINGS = 5;
const STABLE_AFTER_MS = 30_000;
const SILENT_AFTER_MS = 30_000;
/** For how long no resume proofs are sent after the server has refused them. */
const WITHOUT_PROOFS_MS = 1_800_000;
const MAX_PROOF_FAILURES = 3;
const MAX_GAP_FAILURES = 3;

type FeedConnection = {
  connect(): Promise<void>;
  reconnectNow(): void;
  close(): void;
  /** Whether nothing has arrived for so long that the screen may be out of date. */
  isSilent(): boolean;
};

const isAppActive = () => appState.current() === 'active';

export function createFeedConnection(feed: AccountFeed): FeedConnection {
  let stream: { abort(): void } | null = null;
  /** Increases with each connection, so that callbacks of earlier ones are ignored. */
  let generation = 0;
  let isConnecting = false;
  let lastHeardAt = 0;
  let failures = 0;
  /** While missed events are fetched, new records are ignored: the next connection includes them. */
  let isRecovering = false;
  let proofFailures = 0;
  // So far in the past that proofs are sent from the first connection on.
  let proofsRefusedAt = Number.NEGATIVE_INFINITY;
  // Failed attempts to fill a gap, by position. They have to outlast a connection, because each
  // attempt ends with a new one.
  const gapFailures = new Map<string, number>();
  const streamToken = createStreamToken();

  function retryIn(ms: number) {
    feed.timers.after('connect', ms, connect);
  }

  /** What this device shows of running replies, the latest first. Empty if the server refuses resume proofs. */
  function resumeBases(): ReadonlyMap<string, ResumeBase> {
    if (Date.now() - proofsRefusedAt <= WITHOUT_PROOFS_MS) return new Map();
    const { activities, streamingIds } = getChatActivitySnapshot();
    // A running id without an activity is dropped, as there is nothing to prove for it.
    const running = [...streamingIds].flatMap((id) => activities.get(id) ?? []);
    running.sort((a, b) => b.updatedAt - a.updatedAt);
    return new Map(running.map((activity) => [activity.conversationId, activityResumeBase(activity)]));
  }

  /**
   * Resume proofs tell the server what is already shown. When it refuses a request, it doesn't say whether
   * that is because of them.
   */
  function noteRefusal(status: number, hadProofs: boolean) {
    // The token is told in any case. A 401 concerns only the token and says nothing about the
    // proofs.
    streamToken.noteStatus(status);
    if (!hadProofs || status === 401) return;
    // A temporary failure may have other causes, so proofs are given up only at the third one. Any
    // other refusal gives them up at once.
    if (isTemporaryStatus(status)) {
      proofFailures += 1;
      if (proofFailures < MAX_PROOF_FAILURES) return;
    }
    proofsRefusedAt = Date.now();
    proofFailures = 0;
  }

  async function connect() {
    if (!feed.isAlive() || appQuiescing() || !isAppActive() || isConnecting || stream) return;
    generation += 1;
    const thisGeneration = generation;
    const isCurrent = () => thisGeneration === generation;
    // Set before the wait for the token, so that a second call meanwhile returns at the top and
    // doesn't open another stream.
    isConnecting = true;
    isRecovering = false;
    lastHeardAt = Date.now();
    feed.timers.stop('connect');
    setChatActivityConnection('connecting');
    await streamToken.makeReady();
    // After `close`, `isConnecting` may already belong to a newer attempt, so it must not be
    // touched here.
    if (!isCurrent()) return;
    isConnecting = false;
    if (!feed.isAlive() || !isAppActive()) return;

    const resume = resumeBases();
    let openedAt: number | null = null;
    stream = watchUserActivity({
      cursor: getChatActivitySnapshot().cursor,
      resume,
      onOpen() {
        if (!isCurrent()) return;
        openedAt = Date.now();
        lastHeardAt = openedAt;
        proofFailures = 0;
        streamToken.noteStatus(200);
        setChatActivityConnection('connected');
        syncAttachedStreams(feed, { force: true });
        reconcileActiveConversations(feed, { force: true });
      },
      onHeard() {
        if (isCurrent()) lastHeardAt = Date.now();
      },
      onRecord(record) {
        if (isCurrent()) handleRecord(record);
      },
      onClose(end) {
        if (!isCurrent()) return;
        // Has to be cleared before reconnecting, since `connect` returns while a stream is set.
        stream = null;
        // A status counts as a refusal only if the stream never opened.
        const refusalStatus = end.reason === 'failed' && !openedAt && end.status;
        if (refusalStatus) noteRefusal(refusalStatus, resume.size > 0);
        // A stream that breaks off sooner keeps the count, so a server that accepts and drops
        // connections is asked less and less often.
        if (openedAt && Date.now() - openedAt >= STABLE_AFTER_MS) failures = 0;
        reconnectAfter(end);
      },
    });
  }

  function reconnectAfter({ reason }: FeedEnd) {
    // A planned renewal goes on at once and never shows as offline.
    if (reason === 'renew' && isAppActive()) {
      failures = 0;
      return retryIn(0);
    }
    setChatActivityConnection('offline');
    if (!isAppActive()) return;
    // No failures give 500 ms, three give 4000, and five or more give 16,000, cut to 15,000.
    retryIn(Math.min(MAX_RETRY_MS, FIRST_RETRY_MS * 2 ** Math.min(failures, MAX_DOUBLINGS)));
    if (reason !== 'aborted') failures += 1;
  }

  function handleRecord(record: FeedRecord) {
    if (!feed.isAlive() || isRecovering) return;
    const outcome = handleEnvelope(feed, record);
    if (outcome.kind === 'handled') return setChatActivityCursor(outcome.position);
    // Later records must not move the cursor past the one that failed. Only the next `connect`
    // lifts this.
    isRecovering = true;
    if (outcome.kind === 'gap') recoverCursorAfterResync(outcome.gap, outcome.position);
    else feed.timers.after('connect', 0, startOver);
  }

  /** Closes the connection, so that `onClose` opens a new one, which starts with a snapshot. */
  function startOver() {
    failures = 0;
    stream?.abort();
  }

  /** Fetches missed events of a reply. If that fails repeatedly, the record is skipped. */
  async function recoverCursorAfterResync(
    { conversationId, sessionId, revision }: FeedGap,
    position: string | null,
  ) {
    const thisGeneration = generation;
    const resync = { sessionId, revision, sentAfter: Date.now() };
    const isUpToDate = await resyncConversation(feed, conversationId, resync);
    if (!feed.isAlive() || thisGeneration !== generation) return;
    if (position) {
      // After a first or second failure the cursor stays, and the next connection brings the same
      // record again. The third failure moves past it, so one broken reply can't block the feed
      // for good.
      const count = (gapFailures.get(position) ?? 0) + 1;
      if (isUpToDate || count >= MAX_GAP_FAILURES) {
        gapFailures.delete(position);
        setChatActivityCursor(position);
      } else {
        gapFailures.set(position, count);
      }
    }
    // Needed after success as well, because records that arrived during recovery were dropped.
    startOver();
  }

  function close() {
    // Raised before the abort, so that `onClose` of this stream is ignored and sets no timer.
    generation += 1;
    isConnecting = false;
    feed.timers.stop('connect');
    stream?.abort();
    stream = null;
  }

  return {
    connect,
    close,
    reconnectNow() {
      close();
      failures = 0;
      connect();
    },
    // Having no stream and no attempt under way counts as silent at once. During an attempt the
    // time runs from its start.
    isSilent: () => (!stream && !isConnecting) || Date.now() - lastHeardAt > SILENT_AFTER_MS,
  };
}
