/*
 * Brings the state of running replies from the activity store into the rows of the transcript.
 * `paintActivity` only collects ids, and one timer per feed then paints them all, reading each
 * activity at that moment, so that several updates within a frame cost one write.
 * `hydrateObservedLiveBase` works apart from this: it fetches the saved messages that belong below
 * the running reply.
 */
import type { Query } from '@tanstack/react-query';
import { activityOf, type ChatActivity } from '@/conversations/activity/activityStore';
import { turnEnded, turnRunning } from '@/conversations/activity/chatEvents';
import { hasOpenReader } from '@/conversations/activity/detailedStreams';
import { isActivityPartialBehind } from '@/conversations/activity/turnMarks';
import { type AccountFeed, perFeed } from '@/conversations/feed/accountFeed';
import { epochOf } from '@/conversations/feed/conversationEpochs';
import { fetchMessages } from '@/conversations/feed/settleHistory';
import { messagesKey } from '@/conversations/messages/messagesQuery';
import { cacheLiveAssistantState, cacheLiveUserMessage } from '@/conversations/transcript/liveTranscriptRows';
import { ensureLiveTranscriptBase, liveAttachmentBlocks } from './liveUserMessages';

const FRAME_MS = 16;

/**
 * The turns are kept by query object, not by conversation: if the cache drops a query and creates
 * a new one, its messages are read again.
 */
const stateOf = perFeed(() => ({
  unpaintedIds: new Set<string>(),
  /** The turn for which the saved messages were last read. */
  hydratedTurns: new WeakMap<Query, string>(),
}));

export function announceTurn({ conversationId, rootUserMessageId, lastUserMessage }: ChatActivity) {
  const messageId = rootUserMessageId || lastUserMessage?.id;
  if (messageId) turnRunning.emit(conversationId, messageId);
}

function paint(feed: AccountFeed, conversationId: string) {
  // Read when the timer fires, not when the paint was requested. By then the activity may be gone
  // or idle, and nothing is painted.
  const activity = activityOf(conversationId);
  if (!activity || activity.phase === 'idle') return;
  if (activity.isStreaming) announceTurn(activity);
  else turnEnded.emit(conversationId);

  ensureLiveTranscriptBase(feed, conversationId);
  const { lastUserMessage: message } = activity;
  if (message) {
    const attachments = liveAttachmentBlocks(conversationId, message.content);
    // `attachments` is only overwritten if there are blocks for it, otherwise the message keeps
    // its own.
    cacheLiveUserMessage(conversationId, { ...message, ...(attachments && { attachments }) });
  }
  // If the screen's own stream is further ahead, its text stays.
  if (!isActivityPartialBehind(conversationId)) cacheLiveAssistantState(conversationId, activity);
}

/** Updates the transcript's rows of the running turn, at most once a frame. */
export function paintActivity(feed: AccountFeed, conversationId: string) {
  const { unpaintedIds } = stateOf(feed);
  unpaintedIds.add(conversationId);
  // The id has joined the waiting set, which is enough. Updates at 0, 5 and 10 ms are painted
  // together at 16 ms.
  if (feed.timers.isRunning('paint')) return;
  feed.timers.after('paint', FRAME_MS, () => {
    // Copied and cleared before painting, so that an id added meanwhile is kept for the next
    // frame.
    const ids = [...unpaintedIds];
    unpaintedIds.clear();
    for (const id of ids) paint(feed, id);
  });
}

/** Reads the saved messages below a running reply once per turn, if its chat is on screen. */
export async function hydrateObservedLiveBase(feed: AccountFeed, conversationId: string): Promise<void> {
  const query = feed.queries.getQueryCache().find({ queryKey: messagesKey(conversationId), exact: true });
  // Without an observer the chat isn't on screen, and a fetch under way makes another one
  // needless.
  if (!query?.getObserversCount() || query.state.fetchStatus === 'fetching') return;
  if (hasOpenReader(conversationId)) return;
  const activity = activityOf(conversationId);
  const turn = activity?.sessionId ?? activity?.lastUserMessage?.id;
  if (!turn) return;
  const epoch = epochOf(feed, conversationId);
  // The epoch is part of the key, as in `2:s`, so a later turn in the same session is read again.
  const turnKey = `${epoch}:${turn}`;
  const { hydratedTurns } = stateOf(feed);
  if (hydratedTurns.get(query) === turnKey) return;
  const page = await fetchMessages(feed, conversationId);
  // Noted only after a page has arrived and if the turn is still the same. After a failure or a
  // new turn, the next call may fetch again.
  if (page && feed.isAlive() && epochOf(feed, conversationId) === epoch) hydratedTurns.set(query, turnKey);
}
