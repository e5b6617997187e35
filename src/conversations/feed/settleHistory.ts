import type { HistoryMessage } from '@/cache/messages/historyPages';
import { activityOf, type ChatActivity } from '@/conversations/activity/activityStore';
import { isLocalMessagePreparing } from '@/conversations/activity/localSends';
import { settleConversationActivity } from '@/conversations/activity/replyEnds';
import {
  cachedMessages,
  readNewestMessages,
  setCachedMessages,
  withRunningPrompt,
} from '@/conversations/messages/messagesQuery';
import { contentText } from '@/conversations/transcript/contentText';
import { fromHistory, isCutShort } from '@/conversations/transcript/historyRows';
import { cachePersistedMessages } from '@/conversations/transcript/liveTranscriptRows';
import {
  isPersistedAnswerNonRegressive,
  locatePersistedLiveTurn,
} from '@/conversations/transcript/savedTurns';
import { pause } from '@/lib/pause';
import { appState } from '@/platform/system/appState';
import { type AccountFeed, perFeed } from './accountFeed';
import { bumpEpoch, countSettlePass, epochOf, settleTimer, stopSettling } from './conversationEpochs';

type History = readonly HistoryMessage[];
type HistoryRead = Promise<History | null>;

/** Pauses between reads of the saved messages: the server saves a reply a moment after its end. */
const READ_DELAYS_MS = [100, 220, 450, 800];
const MAX_PASSES = 4;
const NEXT_PASS_MS = 900;

/** The result counts only as long as the conversation's `epoch` is the same. */
type SharedRead = { epoch: number; read: HistoryRead };
type SharedReads = Map<string, SharedRead>;

const stateOf = perFeed(() => ({
  /** Single reads of the newest messages. */
  reads: new Map<string, SharedRead>(),
  /** Reads that are repeated until an ended turn is saved. */
  settling: new Map<string, SharedRead>(),
  /** Conversations whose newest messages couldn't be read. */
  failedIds: new Set<string>(),
}));

export const failedHistories = (feed: AccountFeed): readonly string[] => [...stateOf(feed).failedIds];

export function forgetHistory(feed: AccountFeed, conversationId: string) {
  bumpEpoch(feed, conversationId);
  stateOf(feed).failedIds.delete(conversationId);
  if (activityOf(conversationId)) settleConversationActivity(conversationId);
}

/** Callers in the same turn share one read. */
function shareRead(
  reads: SharedReads,
  conversationId: string,
  epoch: number,
  read: () => HistoryRead,
): HistoryRead {
  const running = reads.get(conversationId);
  if (running?.epoch === epoch) return running.read;
  const entry = {
    epoch,
    read: read().finally(() => {
      if (reads.get(conversationId) === entry) reads.delete(conversationId);
    }),
  };
  reads.set(conversationId, entry);
  return entry.read;
}

/** Never rejects. Resolves to null if nothing could be read. */
async function readNewest({ queries }: AccountFeed, conversationId: string): HistoryRead {
  try {
    const { messages, isLate } = await readNewestMessages(queries, conversationId);
    return isLate ? null : messages;
  } catch {
    return null;
  }
}

/** Never rejects. Resolves to null if nothing could be read. */
export async function fetchMessages(feed: AccountFeed, conversationId: string): HistoryRead {
  if (isLocalMessagePreparing(conversationId)) return null;
  const epoch = epochOf(feed, conversationId);
  return shareRead(stateOf(feed).reads, conversationId, epoch, async () => {
    const page = await readNewest(feed, conversationId);
    if (!page || !feed.isAlive() || epochOf(feed, conversationId) !== epoch) return null;
    const activity = activityOf(conversationId);
    // A reply that has just ended is shown from its live text until it is saved.
    if (activity?.phase !== 'settling' || !cachedMessages(feed.queries, conversationId)) {
      setCachedMessages(feed.queries, conversationId, withRunningPrompt(feed.queries, conversationId, page));
    }
    return page;
  });
}

/**
 * For messages that were saved without a reply on this device, such as what was said in a call. The feed
 * reports them only once, so a failed read is repeated.
 */
export async function fetchChange(feed: AccountFeed, conversationId: string): Promise<void> {
  const { reads, failedIds } = stateOf(feed);
  // A read that was already running may lack the change.
  await reads.get(conversationId)?.read;
  if (!feed.isAlive() || (await fetchMessages(feed, conversationId))) return;
  failedIds.add(conversationId);
  scheduleRead(feed, conversationId, NEXT_PASS_MS);
}

type LiveTurn = { userId?: string; userText: string; assistantId?: string | null; replyText: string };

const liveTurnOf = (activity: ChatActivity | undefined): LiveTurn => ({
  userId: activity?.lastUserMessage?.id,
  userText: contentText(activity?.lastUserMessage?.content).trim(),
  assistantId: activity?.assistantMessageId,
  replyText: activity?.reply.text ?? '',
});

function sameBeginning(a: string, b: string): boolean {
  return a === b || (a !== '' && b !== '' && (a.startsWith(b) || b.startsWith(a)));
}

/** `isWhole`: the saved messages contain the whole turn. `hasReply`: they contain a reply to its message. */
function findSavedTurn(page: History, turn: LiveTurn): { isWhole: boolean; hasReply: boolean } {
  const { userIndex, exactUser, assistantIndex } = locatePersistedLiveTurn(
    page,
    turn.userId,
    turn.assistantId,
  );
  const user = page[userIndex];
  const reply = page[assistantIndex];
  const userSaved = turn.userId
    ? exactUser
    : !turn.userText ||
      (user !== undefined && sameBeginning(contentText(user.content).trim(), turn.userText));
  const replySaved = reply
    ? isCutShort(fromHistory(reply)) ||
      isPersistedAnswerNonRegressive(turn.replyText, contentText(reply.content))
    : !turn.replyText && !turn.assistantId;
  return { isWhole: userSaved && replySaved, hasReply: reply !== undefined };
}

/** Changes while the server is still saving the reply. */
const fingerprintOf = (page: History) => {
  const last = page.at(-1);
  return [page.length, last?.id, contentText(last?.content).length].join(':');
};

type SavedRead = ReturnType<typeof findSavedTurn> & {
  page: History | null;
  /** How long the reads that were left out would have taken. */
  skippedMs: number;
};
const NOTHING_READ: SavedRead = { page: null, isWhole: false, hasReply: false, skippedMs: 0 };

/** Reads the saved messages a few times, until they contain the turn. */
async function readUntilSaved(
  feed: AccountFeed,
  conversationId: string,
  turn: LiveTurn,
  { isLate, mayStopEarly }: { isLate: () => boolean; mayStopEarly: boolean },
): Promise<SavedRead> {
  let latest = NOTHING_READ;
  let fingerprint = '';
  for (const [index, delay] of READ_DELAYS_MS.entries()) {
    await pause(delay);
    if (isLate()) return NOTHING_READ;
    const page = await readNewest(feed, conversationId);
    if (!page || isLate()) continue;
    latest = { page, skippedMs: 0, ...findSavedTurn(page, turn) };
    if (latest.isWhole) return latest;
    const next = fingerprintOf(page);
    const isBeingSaved = next !== fingerprint || activityOf(conversationId)?.isStreaming;
    if (mayStopEarly && !isBeingSaved) {
      const skippedMs = READ_DELAYS_MS.slice(index + 1).reduce((sum, ms) => sum + ms, 0);
      return { ...latest, skippedMs };
    }
    fingerprint = next;
  }
  return latest;
}

/** Replaces the live reply by the saved messages. If the turn isn't saved yet, another pass follows. */
async function settlePass(
  feed: AccountFeed,
  conversationId: string,
  epoch: number,
  turn: LiveTurn,
): HistoryRead {
  const pass = countSettlePass(feed, conversationId);
  const mayTryAgain = pass < MAX_PASSES;
  const isLate = () => !feed.isAlive() || epochOf(feed, conversationId) !== epoch;
  const earlier = stateOf(feed).reads.get(conversationId);
  if (earlier?.epoch === epoch) await earlier.read;

  const read = await readUntilSaved(feed, conversationId, turn, { isLate, mayStopEarly: mayTryAgain });
  const { page, isWhole, hasReply, skippedMs } = read;
  if (isLate() || isLocalMessagePreparing(conversationId)) return page;
  const activity = activityOf(conversationId);
  if (activity?.isStreaming) {
    // A saved question without a reply is still being answered.
    const isOver = isWhole && hasReply && turn.userId && activity.lastUserMessage?.id === turn.userId;
    if (!isOver) return page;
  }
  const { failedIds } = stateOf(feed);
  if (page) failedIds.delete(conversationId);
  else failedIds.add(conversationId);
  // The question was replaced or deleted since the app was last open.
  const isGone =
    activity?.phase === 'offline' && turn.userId && !page?.some(({ id }) => String(id) === turn.userId);
  if (!page || !(isWhole || isGone)) {
    if (mayTryAgain) scheduleRead(feed, conversationId, NEXT_PASS_MS + skippedMs);
    return page;
  }
  stopSettling(feed, conversationId);
  setCachedMessages(feed.queries, conversationId, page);
  cachePersistedMessages(conversationId, page);
  settleConversationActivity(conversationId);
  return page;
}

function scheduleRead(feed: AccountFeed, conversationId: string, afterMs: number) {
  feed.timers.after(settleTimer(conversationId), afterMs, () => {
    const activity = activityOf(conversationId);
    const hasFailed = stateOf(feed).failedIds.has(conversationId) && !activity?.isStreaming;
    // In the background, the read waits for the user's return.
    if (appState.current() !== 'active') return;
    if (hasFailed || activity?.phase === 'settling') settleHistory(feed, conversationId);
  });
}

/**
 * Reads the saved messages until they contain the whole turn that has ended, and then replaces the live reply
 * by them.
 */
export async function settleHistory(feed: AccountFeed, conversationId: string): HistoryRead {
  if (isLocalMessagePreparing(conversationId)) return null;
  const epoch = epochOf(feed, conversationId);
  const turn = liveTurnOf(activityOf(conversationId));
  return shareRead(stateOf(feed).settling, conversationId, epoch, () =>
    settlePass(feed, conversationId, epoch, turn),
  );
}
