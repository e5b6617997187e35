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
type Reading = Promise<History | null>;

/** Pauses between reads of the saved messages: the server saves a reply a moment after its end. */
const WAITS_MS = [100, 220, 450, 800];
const LAST_PASS = 4;
const NEXT_PASS_MS = 900;

/** The result counts only as long as the conversation's `epoch` is the same. */
type SharedRead = { epoch: number; reading: Reading };
type Readings = Map<string, SharedRead>;

const stateOf = perFeed(() => ({
  /** Single reads of the newest messages. */
  reads: new Map<string, SharedRead>(),
  /** Reads that are repeated until an ended turn is saved. */
  settling: new Map<string, SharedRead>(),
  /** Conversations whose newest messages couldn't be read. */
  unread: new Set<string>(),
}));

export const unreadHistories = (feed: AccountFeed): readonly string[] => [...stateOf(feed).unread];

export function forgetHistory(feed: AccountFeed, conversationId: string) {
  bumpEpoch(feed, conversationId);
  stateOf(feed).unread.delete(conversationId);
  if (activityOf(conversationId)) settleConversationActivity(conversationId);
}

/** Callers in the same turn share one read. */
function shared(readings: Readings, conversationId: string, epoch: number, read: () => Reading): Reading {
  const running = readings.get(conversationId);
  if (running?.epoch === epoch) return running.reading;
  const entry = {
    epoch,
    reading: read().finally(() => {
      if (readings.get(conversationId) === entry) readings.delete(conversationId);
    }),
  };
  readings.set(conversationId, entry);
  return entry.reading;
}

/** Never rejects. Resolves to null if nothing could be read. */
async function readNewest({ queries }: AccountFeed, conversationId: string): Reading {
  try {
    const { messages, isLate } = await readNewestMessages(queries, conversationId);
    return isLate ? null : messages;
  } catch {
    return null;
  }
}

/** Never rejects. Resolves to null if nothing could be read. */
export async function fetchMessages(feed: AccountFeed, conversationId: string): Reading {
  if (isLocalMessagePreparing(conversationId)) return null;
  const epoch = epochOf(feed, conversationId);
  return shared(stateOf(feed).reads, conversationId, epoch, async () => {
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
  const { reads, unread } = stateOf(feed);
  // A read that was already running may lack the change.
  await reads.get(conversationId)?.reading;
  if (!feed.isAlive() || (await fetchMessages(feed, conversationId))) return;
  unread.add(conversationId);
  readAgainAfter(feed, conversationId, NEXT_PASS_MS);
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

function savedPart(page: History, turn: LiveTurn): { whole: boolean; reply: boolean } {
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
  return { whole: userSaved && replySaved, reply: reply !== undefined };
}

const signatureOf = (page: History) => {
  const last = page.at(-1);
  return [page.length, last?.id, contentText(last?.content).length].join(':');
};

async function settlePass(feed: AccountFeed, conversationId: string, epoch: number, turn: LiveTurn): Reading {
  const pass = countSettlePass(feed, conversationId);
  const isLate = () => !feed.isAlive() || epochOf(feed, conversationId) !== epoch;
  const earlier = stateOf(feed).reads.get(conversationId);
  if (earlier?.epoch === epoch) await earlier.reading;

  let page: History | null = null;
  let saved = { whole: false, reply: false };
  let skippedMs = 0;
  let signature = '';
  for (const [index, wait] of WAITS_MS.entries()) {
    await pause(wait);
    if (isLate()) return null;
    const read = await readNewest(feed, conversationId);
    if (!read || isLate()) continue;
    page = read;
    saved = savedPart(page, turn);
    if (saved.whole) break;
    const next = signatureOf(page);
    // Nothing is being saved at the moment, so the rest of this pass is skipped.
    if (pass < LAST_PASS && next === signature && !activityOf(conversationId)?.isStreaming) {
      skippedMs = WAITS_MS.slice(index + 1).reduce((sum, ms) => sum + ms, 0);
      break;
    }
    signature = next;
  }

  if (isLate() || isLocalMessagePreparing(conversationId)) return page;
  const activity = activityOf(conversationId);
  if (activity?.isStreaming) {
    // A saved question without a reply is still being answered.
    const isOver = saved.whole && saved.reply && turn.userId && activity.lastUserMessage?.id === turn.userId;
    if (!isOver) return page;
  }
  const { unread } = stateOf(feed);
  if (page) unread.delete(conversationId);
  else unread.add(conversationId);
  if (!page || !saved.whole) {
    if (pass < LAST_PASS) readAgainAfter(feed, conversationId, NEXT_PASS_MS + skippedMs);
    return page;
  }
  stopSettling(feed, conversationId);
  setCachedMessages(feed.queries, conversationId, page);
  cachePersistedMessages(conversationId, page);
  settleConversationActivity(conversationId);
  return page;
}

function readAgainAfter(feed: AccountFeed, conversationId: string, afterMs: number) {
  feed.timers.after(settleTimer(conversationId), afterMs, () => {
    const activity = activityOf(conversationId);
    const isUnread = stateOf(feed).unread.has(conversationId) && !activity?.isStreaming;
    // In the background, the read waits for the user's return.
    if (appState.current() !== 'active') return;
    if (isUnread || activity?.phase === 'settling') settleHistory(feed, conversationId);
  });
}

/**
 * Reads the saved messages until they contain the whole turn that has ended, and then replaces the live reply
 * by them.
 */
export async function settleHistory(feed: AccountFeed, conversationId: string): Reading {
  if (isLocalMessagePreparing(conversationId)) return null;
  const epoch = epochOf(feed, conversationId);
  const turn = liveTurnOf(activityOf(conversationId));
  return shared(stateOf(feed).settling, conversationId, epoch, () =>
    settlePass(feed, conversationId, epoch, turn),
  );
}
