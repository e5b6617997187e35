/*
 * Turns the records of the account's event stream into changes of the running replies, the cached
 * messages and the thread list. `handleEnvelope` reads a record, picks a handler by its type and
 * returns what the connection has to do next: move its position, fetch missed events, or start
 * again. Handlers compare the record with the shown session before they store anything, since a
 * new session or message begins a new epoch, and they paint the activity after the state has
 * changed. Records may arrive more than once, so handlers have to cope with repeats.
 */
import type { QueryKind } from '@/cache/queryKinds';
import { activityOf, getChatActivitySnapshot } from '@/conversations/activity/activityStore';
import {
  replyEvent,
  STEER_RETURNED_EVENT,
  turnEnded,
  USER_MESSAGE_WITHDRAWN_EVENT,
} from '@/conversations/activity/chatEvents';
import {
  consumeLocalUserMessageEcho,
  forgetConversationUserMessage,
  isLocalMessagePreparing,
} from '@/conversations/activity/localSends';
import {
  finishConversationActivity,
  replaceActiveConversationSnapshot,
} from '@/conversations/activity/replyEnds';
import { applyConversationStreamEvent } from '@/conversations/activity/replyEvents';
import { startConversationActivity } from '@/conversations/activity/replyStates';
import { stopMarks } from '@/conversations/activity/turnMarks';
import { receiveApprovalPrompts } from '@/conversations/approvals/pendingApprovals';
import { cachedMessages, setCachedMessages } from '@/conversations/messages/messagesQuery';
import { reportedMessage } from '@/conversations/messages/reportedMessages';
import { readStreamEvent, type TurnState, turnState } from '@/conversations/reply/streamEvents';
import {
  CONVERSATION_TITLE_EVENT,
  canApplyConversationTitle,
  noteConversationTitle,
  withThreadTitle,
} from '@/conversations/threads/conversationTitles';
import {
  editCachedThreads,
  patchThreadPreview,
  refreshThreads,
  scheduleThreadRefresh,
} from '@/conversations/threads/refreshThreads';
import { threadsAreStale } from '@/conversations/threads/threadsQuery';
import { liveTranscript } from '@/conversations/transcript/recentChatCaches';
import { forEachSafely } from '@/lib/faults';
import { isRecord } from '@/lib/isRecord';
import {
  anything,
  either,
  fields,
  flag,
  id,
  list,
  nameText,
  number,
  type Read,
  record,
  text,
} from '@/lib/readers';
import { runEach } from '@/lib/runEach';
import { noteActivitySnapshot } from '@/update/calm/quiescence';
import { type AccountFeed, perFeed } from './accountFeed';
import { bumpEpoch, stopSettling } from './conversationEpochs';
import { announceTurn, hydrateObservedLiveBase, paintActivity } from './running-replies/activityPainting';
import { clearConnectingTimer, guardPreparingTurn } from './running-replies/checkReplies';
import { adoptStateUserMessage, applyUserMessage } from './running-replies/liveUserMessages';
import { finishReply } from './running-replies/resyncReply';
import { fetchChange, fetchMessages, settleHistory } from './settleHistory';

/**
 * Fields may be missing whatever the type is, so the handlers check or default the ones they need.
 */
const readEnvelope = record(
  {},
  {
    type: text,
    /** The position from which the next connection continues. */
    id: text,
    cursor: text,
    conversation_id: id,
    session_id: text,
    revision: number,

    // In records of type "snapshot":
    streams: list(fields),
    reconcile_conversation_ids: list(id),
    list_changed: flag,
    // In records of type "threads_changed":
    projects: anything,
    // In records of type "conversation_title":
    title: nameText,
    manual: flag,
    // In records of type "user_message" and "user_message_withdrawn":
    message: fields,
    client_msg_id: id,
    content: anything,
    created_at: either(text, number),
    // In records of type "stream_started", "stream_event" and "stream_done":
    state: fields,
    event: fields,
    /** "settling": the reply has ended, but isn't saved yet. */
    phase: text,
    resync_required: flag,
  },
);
/** A record of the account's event stream. */
type ActivityEnvelope = Read<typeof readEnvelope>;

/** Events of a reply are missing from this revision on. */
export type FeedGap = { conversationId: string; sessionId?: string; revision?: number | null };

/** What the connection does after a record. The server sends records again that weren't handled. */
type Outcome =
  | { kind: 'handled'; position: string | null }
  | { kind: 'gap'; position: string | null; gap: FeedGap }
  | { kind: 'unreadable' };

/** Messages that the feed has already reported. */
const seenMessages = perFeed(() => new Set<string>());

/**
 * Matches every query whose key begins with `kind`. Nobody waits for the result, and a rejection
 * is swallowed so that it doesn't surface as an unhandled one.
 */
const invalidate = (feed: AccountFeed, kind: QueryKind) => {
  feed.queries.invalidateQueries({ queryKey: [kind] }).catch(() => {});
};

/**
 * Keys are matched by whole elements, so 'project' doesn't cover 'projects' and both have to be
 * named.
 */
const refreshProjects = (feed: AccountFeed) => {
  invalidate(feed, 'projects');
  invalidate(feed, 'project');
};

/**
 * The turn state may lie directly in `state` or one level deeper in `state.state`. Its own
 * revision wins, and the revision of the record only fills in: a state without one in a record of
 * revision 6 gets 6.
 */
const stateOf = (envelope: ActivityEnvelope): TurnState => {
  const { state, revision } = envelope;
  const read = turnState(isRecord(state?.state) ? state.state : state) ?? {};
  return { ...read, revision: read.revision ?? revision };
};

/** Prepares a conversation for a running reply that is listed in a snapshot. */
function announceStream(feed: AccountFeed, stream: Readonly<Record<string, unknown>>) {
  const conversationId = id(stream.conversation_id) ?? id(stream.conversationId);
  // While this device is still preparing a message, the chat is left as it is here. The stream
  // itself still reaches `replaceActiveConversationSnapshot` afterwards.
  if (!conversationId || isLocalMessagePreparing(conversationId)) return;
  const state = turnState(stream.state) ?? {};
  receiveApprovalPrompts(conversationId, state);
  const sessionId = state.session_id || text(stream.session_id);
  // Has to be compared before the snapshot replaces the activities, because the shown session is
  // then still the earlier one.
  if (sessionId && sessionId !== activityOf(conversationId)?.sessionId) bumpEpoch(feed, conversationId);
  const message = state.last_user_message ?? stream.last_user_message;
  adoptStateUserMessage(feed, conversationId, message, sessionId);
}

function applySnapshot(feed: AccountFeed, envelope: ActivityEnvelope) {
  const streams = envelope.streams ?? [];
  // Runs for all streams before the activities are replaced. A stream that throws doesn't keep the
  // others from being prepared.
  forEachSafely(streams, (stream) => announceStream(feed, stream));

  // Read before the replacement. Afterwards a reply that the snapshot no longer lists couldn't be
  // told from a chat that was idle all along.
  const before = getChatActivitySnapshot().streamingIds;
  const running = new Set(replaceActiveConversationSnapshot(streams));
  forEachSafely(running, (conversationId) => {
    clearConnectingTimer(feed, conversationId);
    paintActivity(feed, conversationId);
    hydrateObservedLiveBase(feed, conversationId);
  });

  const changed = envelope.reconcile_conversation_ids ?? [];
  // Chats that ran before or that the server names, each once, without those still running. With
  // 'c' running before, 'a' and 'b' named and 'a' in the snapshot, this gives 'c' and 'b'.
  const idleIds = [...new Set([...before, ...changed])].filter((item) => !running.has(item));
  for (const conversationId of idleIds) {
    // The snapshot may lack a message that was just sent.
    if (!activityOf(conversationId)?.isStreaming) turnEnded.emit(conversationId);
  }
  // A few at a time: after a long absence many chats may have changed, and an opening chat must not wait for
  // all of them.
  runEach(idleIds, (conversationId) => settleHistory(feed, conversationId));
  // A missing flag counts as changed; only an explicit false spares the refresh.
  const listChanged = envelope.list_changed !== false;
  // Even if the list is reported as unchanged, it is loaded again when a named chat isn't running
  // or when the cached threads are stale.
  if (listChanged || changed.some((item) => !running.has(item)) || threadsAreStale()) {
    refreshThreads(feed, { force: true });
  }
  if (listChanged) refreshProjects(feed);
  noteActivitySnapshot();
}

function applyTitle(feed: AccountFeed, conversationId: string, envelope: ActivityEnvelope) {
  const title = envelope.title?.trim();
  // Only an explicit true makes a title manual; a missing flag counts as automatic.
  const manual = envelope.manual === true;
  // A title that is blank after trimming is ignored, so it can't erase the one shown.
  if (!title || !canApplyConversationTitle(conversationId, manual)) return;
  noteConversationTitle(conversationId, title);
  editCachedThreads(feed, (page) => withThreadTitle(page, conversationId, title));
  CONVERSATION_TITLE_EVENT.emit({ conversationId, title, manual });
}

/**
 * Removes the message from the three places that may hold it: the local record of sent messages,
 * the live transcript and the cached history. Without an id nothing can be matched, and the record
 * has no effect.
 */
function applyWithdrawal(feed: AccountFeed, conversationId: string, { message }: ActivityEnvelope) {
  const messageId = id(message?.id);
  if (!message || !messageId) return;
  forgetConversationUserMessage(conversationId, messageId);
  // Ids of rows may be numbers, while the id from the record is a string, so both are compared as
  // strings.
  const isOtherMessage = (item: { id: string | number }) => String(item.id) !== messageId;
  const rows = liveTranscript.get(conversationId);
  // Written only if the message is really in the rows, so that other chats don't get a new array
  // for nothing.
  if (rows && !rows.every(isOtherMessage)) liveTranscript.set(conversationId, rows.filter(isOtherMessage));
  const history = cachedMessages(feed.queries, conversationId);
  if (history && !history.every(isOtherMessage)) {
    setCachedMessages(feed.queries, conversationId, history.filter(isOtherMessage));
  }
  // Sent even if neither list held the message, because listeners also need its text and whether
  // the reply was stopped.
  USER_MESSAGE_WITHDRAWN_EVENT.emit({
    conversationId,
    messageId,
    stopped: message.stopped === true,
    text: text(message.text),
  });
}

/**
 * Takes in a message of the user, whether it was sent here or on another device. The record may
 * come twice, so the epoch changes only at the first report.
 */
function applyMessage(feed: AccountFeed, conversationId: string, envelope: ActivityEnvelope) {
  const { message, client_msg_id, content, created_at, session_id } = envelope;
  // Some records contain only the text of the message.
  const reportedFields = message && Object.keys(message).length ? message : { content: content ?? '' };
  const reported = reportedMessage(
    {
      ...reportedFields,
      ...(client_msg_id && { client_msg_id }),
      created_at: reportedFields.created_at ?? created_at,
    },
    `event-${positionOf(envelope) ?? Date.now()}`,
  );

  const seen = seenMessages(feed);
  const key = `${conversationId} ${reported.id}`;
  // The check has to come before the key is added. A new epoch for a repeated record would treat a
  // known message as a new turn.
  if (!seen.has(key)) bumpEpoch(feed, conversationId);
  seen.add(key);
  const isOwn = consumeLocalUserMessageEcho(conversationId, reported.id);
  stopSettling(feed, conversationId);

  applyUserMessage(feed, conversationId, reported, session_id);
  paintActivity(feed, conversationId);
  patchThreadPreview(feed, conversationId, reported.content, reported.timestamp);
  // A message sent from this device is already here. For any other, the messages are fetched.
  if (!isOwn) fetchMessages(feed, conversationId);
  guardPreparingTurn(feed, conversationId, reported.id);
  scheduleThreadRefresh(feed);
}

function applyStart(feed: AccountFeed, conversationId: string, envelope: ActivityEnvelope) {
  const { session_id } = envelope;
  const state = stateOf(envelope);
  clearConnectingTimer(feed, conversationId);
  // Compared before `startConversationActivity` stores the new session. A repeated start of the
  // shown session keeps its epoch, as does a record without a session.
  if (session_id && session_id !== activityOf(conversationId)?.sessionId) bumpEpoch(feed, conversationId);
  adoptStateUserMessage(feed, conversationId, state.last_user_message, session_id);
  startConversationActivity(conversationId, state, session_id, { force: false });
  paintActivity(feed, conversationId);
  hydrateObservedLiveBase(feed, conversationId);
}

/**
 * Null and undefined count as the same, so a record without a session matches a conversation that
 * has no activity or no session yet.
 */
const isCurrentSession = (conversationId: string, sessionId: string | null | undefined) =>
  (activityOf(conversationId)?.sessionId ?? undefined) === (sessionId ?? undefined);

function applyEnd(feed: AccountFeed, conversationId: string, envelope: ActivityEnvelope) {
  clearConnectingTimer(feed, conversationId);
  finishReply(feed, conversationId, envelope.session_id, stateOf(envelope));
}

/**
 * With revision 5 shown, 6 is the next event, 5 is a repeat and 7 means that 6 is missing. Without
 * a revision on both sides nothing can be told, so no gap is reported. Events of another session
 * or of a stopped reply never count as one, since their revisions say nothing about the text
 * shown.
 */
function isAfterGap(conversationId: string, { session_id, revision }: ActivityEnvelope) {
  const shownRevision = activityOf(conversationId)?.revision;
  if (typeof revision !== 'number' || typeof shownRevision !== 'number') return false;
  if (!isCurrentSession(conversationId, session_id) || stopMarks.has(conversationId)) return false;
  return revision > shownRevision + 1;
}

/** Returns false if earlier events are missing. */
function applyEvent(feed: AccountFeed, conversationId: string, envelope: ActivityEnvelope): boolean {
  const { session_id: sessionId, revision } = envelope;
  // The revision inside the event wins over that of the record.
  const event = readStreamEvent({ ...envelope.event, revision: envelope.event?.revision ?? revision });
  // An event that can't be read counts as handled. Reported as a gap, it would make the connection
  // fetch the reply again.
  if (!event) return true;
  const state = stateOf(envelope);
  // Done before the check for gaps, so that an approval prompt appears even if the event itself
  // can't be applied.
  receiveApprovalPrompts(conversationId, state);

  // Nothing of the event may be applied before this line: text added after a gap would leave a
  // hole in the reply.
  if (isAfterGap(conversationId, envelope) || envelope.resync_required || event.truncated) return false;

  // The last event of a reply whose text isn't saved yet.
  if (envelope.phase === 'settling' && event.type === 'done') {
    // The end of an older session must not reach listeners as the end of the reply that is now
    // shown.
    if (isCurrentSession(conversationId, sessionId)) {
      replyEvent.emit(conversationId, event);
    }
    finishConversationActivity(conversationId, sessionId, { revision });
    paintActivity(feed, conversationId);
    return true;
  }

  // Sent before the event is applied, so the messages are returned even if
  // `applyConversationStreamEvent` yields no activity.
  if (event.type === 'steer_returned' && event.client_message_ids) {
    STEER_RETURNED_EVENT.emit({
      conversationId,
      messageIds: event.client_message_ids,
      stopped: event.stopped === true,
      texts: event.texts ?? undefined,
    });
  }
  const activity = applyConversationStreamEvent(conversationId, event, state, sessionId);
  // Nothing changed that could be painted, but the record is still handled and the position moves
  // on.
  if (!activity) return true;
  announceTurn(activity);
  replyEvent.emit(conversationId, event, activity.assistantMessageId ?? undefined);
  paintActivity(feed, conversationId);
  return true;
}

/**
 * The record's own id comes first, then the cursor. Null means that the record has no position to
 * continue from.
 */
const positionOf = ({ id: recordId, cursor }: ActivityEnvelope): string | null => recordId ?? cursor ?? null;

/**
 * Without a conversation these types can't be applied and make the record unreadable. Others
 * without one, such as an unknown type, are passed over as handled.
 */
const NEEDS_CONVERSATION: readonly unknown[] = [
  'user_message',
  'stream_started',
  'stream_event',
  'stream_done',
  'conversation_title',
];

/**
 * Applies one record and tells the connection how to go on. The position is only returned, not
 * stored, so the caller decides when the record counts as done.
 */
export function handleEnvelope(feed: AccountFeed, value: unknown): Outcome {
  const envelope = readEnvelope(value);
  if (!envelope) return { kind: 'unreadable' };
  const { type, conversation_id: conversationId, session_id, revision } = envelope;
  const position = positionOf(envelope);

  switch (type) {
    case 'snapshot':
      applySnapshot(feed, envelope);
      // Here the cursor goes before the id, the other way round than in `positionOf`.
      return { kind: 'handled', position: envelope.cursor ?? position };
    case 'history_imported':
      refreshThreads(feed, { force: true });
      return { kind: 'handled', position };
    case 'threads_changed':
      scheduleThreadRefresh(feed);
      if (envelope.projects) refreshProjects(feed);
      return { kind: 'handled', position };
  }
  if (!conversationId) {
    return NEEDS_CONVERSATION.includes(type) ? { kind: 'unreadable' } : { kind: 'handled', position };
  }
  // A type that isn't listed falls through and counts as handled, so a record this app doesn't
  // know can't hold up the stream.
  switch (type) {
    case 'conversation_title':
      applyTitle(feed, conversationId, envelope);
      break;
    case 'browser_teach':
      fetchChange(feed, conversationId);
      invalidate(feed, 'browser-teach');
      scheduleThreadRefresh(feed);
      break;
    case 'conversation_message':
      fetchChange(feed, conversationId);
      scheduleThreadRefresh(feed);
      break;
    case 'user_message_withdrawn':
      applyWithdrawal(feed, conversationId, envelope);
      break;
    case 'user_message':
      applyMessage(feed, conversationId, envelope);
      break;
    case 'stream_started':
      applyStart(feed, conversationId, envelope);
      break;
    case 'stream_done':
      applyEnd(feed, conversationId, envelope);
      break;
    case 'stream_event':
      if (!applyEvent(feed, conversationId, envelope)) {
        const gap = { conversationId, sessionId: session_id ?? undefined, revision };
        // The position goes along so that the connection can move past this record once the reply
        // has been fetched.
        return { kind: 'gap', position, gap };
      }
  }
  return { kind: 'handled', position };
}
