/*
 * Asks the server how a chat's reply stands, and reduces the answer to one of four kinds. The
 * request carries what is already known of the reply: the live activity if there is one, otherwise
 * the last saved message. Requests in progress are kept for each feed, so that callers who would
 * ask the same thing wait for one answer.
 */
import { api } from '@/api/api';
import type { StreamingStatus } from '@/api/endpoints/chat/replyControl';
import type { ResumeBase } from '@/api/endpoints/chat/resumeProofs';
import { activityOf, type ChatActivity } from '@/conversations/activity/activityStore';
import { realSession } from '@/conversations/activity/turnMarks';
import { type AccountFeed, perFeed } from '@/conversations/feed/accountFeed';
import { epochOf } from '@/conversations/feed/conversationEpochs';
import { cachedMessages } from '@/conversations/messages/messagesQuery';
import { resumeBaseOf } from '@/conversations/reply/replyContent';
import { type TurnState, turnState } from '@/conversations/reply/streamEvents';
import { text } from '@/lib/readers';

export type ReplyStatus =
  | { kind: 'complete' | 'running'; sessionId?: string; state: TurnState }
  | { kind: 'nothing' }
  | { kind: 'unknown' };

type StatusRead = {
  activity: ChatActivity | undefined;
  epoch: number;
  sentAt: number;
  answer: Promise<ReplyStatus>;
};

const runningReads = perFeed(() => new Map<string, StatusRead>());

/** What the app already shows of a reply, so that the server sends only the rest. */
export const activityResumeBase = ({ reply, sessionId }: ChatActivity): ResumeBase => ({
  ...resumeBaseOf(reply),
  sessionId: realSession(sessionId),
});

/** For a chat that shows a saved reply, which may still be running. */
function savedResumeBase(feed: AccountFeed, conversationId: string): ResumeBase | undefined {
  const last = cachedMessages(feed.queries, conversationId)?.at(-1);
  // Only a non-empty text that isn't the user's can be resumed. Otherwise the request goes out
  // without a base.
  if (!last || last.is_user || typeof last.content !== 'string' || !last.content) return undefined;
  return { text: last.content, thinking: text(last.additional_kwargs?.thinking_summary) ?? '', tools: [] };
}

function replyStatus(answer: StreamingStatus): ReplyStatus {
  // The order decides between flags: "unknown" outweighs the others, and a complete reply counts
  // as complete even if it is also marked as streaming.
  if (answer.unknown) return { kind: 'unknown' };
  const state = turnState(answer) ?? {};
  const sessionId = state.session_id || undefined;
  if (answer.reply_complete) return { kind: 'complete', sessionId, state };
  return answer.is_streaming ? { kind: 'running', sessionId, state } : { kind: 'nothing' };
}

/**
 * Callers share a running request, unless the reply has changed since it was sent, or it was sent before
 * the time `sentAfter`.
 */
export function readStatus(feed: AccountFeed, conversationId: string, sentAfter = 0): Promise<ReplyStatus> {
  const reads = runningReads(feed);
  const activity = activityOf(conversationId);
  const epoch = epochOf(feed, conversationId);
  const sharedRead = reads.get(conversationId);
  // With `sentAfter` at 0, the time excludes no request. If no request is running and the chat has
  // no activity, the first comparison holds, as both sides are undefined; the epoch then prevents
  // sharing.
  if (sharedRead?.activity === activity && sharedRead?.epoch === epoch && sharedRead.sentAt >= sentAfter) {
    return sharedRead.answer;
  }
  const base = activity ? activityResumeBase(activity) : savedResumeBase(feed, conversationId);
  const read: StatusRead = {
    activity,
    epoch,
    sentAt: Date.now(),
    answer: api
      .streamingStatus(conversationId, base)
      .then(replyStatus)
      .finally(() => {
        // A newer request may have taken this place in the map, and its entry must stay. `read` is
        // already assigned here, since the callback runs later than this statement.
        if (reads.get(conversationId) === read) reads.delete(conversationId);
      }),
  };
  reads.set(conversationId, read);
  return read.answer;
}
