/*
 * Holds one running reply: its state, the streams that listen to it, the questions that wait for
 * an answer and the signal that stops it. An emitted event first raises the revision and changes
 * the state, and is then sent to the listeners and the account feeds under the same number.
 * Announcements go to the feeds alone and leave the revision as it is. Finishing completes the
 * state and closes the streams, whereas stopping marks the reply as cancelled and raises the
 * signal without closing any.
 */
import { randomUUID } from 'node:crypto';
import { audienceOf, mayRead } from '../chats/access';
import { textOfContent } from '../chats/messages';
import type { Conversation, Message } from '../chats/state';
import type { EventStream } from '../core/eventStream';
import { serverTime } from '../core/time';
import type { AccountFeed } from '../feed/accountFeed';
import { senderOf } from './senderOf';
import { applyEvent, type TurnEvent, type TurnState } from './turnState';

/** Thrown to end a script from anywhere. */
export class Stopped extends Error {}

/**
 * Gives the content as plain text and, if it consists of parts, also as these parts. For a plain
 * string, rich_content is empty.
 */
const liveMessage = ({ id, content, additional_kwargs, metadata, timestamp }: Message) => ({
  id,
  content: textOfContent(content),
  rich_content: Array.isArray(content) ? content : [],
  additional_kwargs,
  metadata,
  timestamp,
});

export type Origin = {
  localDevice?: string;
  timeZone?: string;
};

export function createTurn(
  feed: AccountFeed,
  conversation: Conversation,
  root: Message,
  { localDevice = '', timeZone = '' }: Origin = {},
) {
  const senderId = senderOf(root);
  const state: TurnState = {
    session_id: randomUUID(),
    revision: 0,
    started_at: Date.now(),
    partial_content: '',
    ai_message_id: null,
    root_user_message_id: root.id,
    last_user_message: liveMessage(root),
    steers: [],
    thinking_summary: '',
    thinking_duration: 0,
    thinking_active: true,
    plan: [],
    tool_calls: [],
    approval_prompts: [],
    login_requests: [],
    turn_cost: null,
    run_location: null,
    metadata: senderId ? { member_turn: { user_id: senderId } } : {},
    reply_complete: false,
    is_cancelled: false,
  };
  // Maps a stream to the key under which a later stream may replace it.
  const listeners = new Map<EventStream, string | undefined>();
  const answers = new Map<string, (answer: string) => void>();
  const stop = new AbortController();

  // Uses the start of the reply, so the time compared stays the same for all its events.
  const isReadBy = (accountId: string) => mayRead(conversation, accountId, serverTime(state.started_at));

  const tell = (type: string, fields: Record<string, unknown>) =>
    feed.send(audienceOf(conversation).filter(isReadBy), {
      type,
      conversation_id: conversation.id,
      session_id: state.session_id,
      revision: state.revision,
      ...fields,
    });

  const toListeners = (record: TurnEvent) => {
    // Goes over a copy of the keys, so that streams added or removed while sending don't change
    // this round.
    for (const stream of [...listeners.keys()]) stream.send(record);
  };

  // The revision is raised before the event is applied, so the first event has number 1 and the
  // state carries the same number as the record.
  const number = (event: TurnEvent) => {
    state.revision += 1;
    applyEvent(state, event);
    return { ...event, session_id: state.session_id, revision: state.revision };
  };

  return {
    state,
    conversation,
    localDevice,
    timeZone,
    /** False for members who joined later and may not read earlier messages. */
    isReadBy,
    /** Whoever asks pays, also in another owner's chat. */
    payerId: senderId || conversation.ownerId,
    stopped: stop.signal,
    held: new Set<string>(),
    holdsSteers: false,
    /** Set when it is too late for further messages. */
    closing: false,

    announce: (message: Message) => {
      state.last_user_message = liveMessage(message);
      tell('user_message', { client_msg_id: message.id, message: liveMessage(message) });
    },
    started: () => tell('stream_started', { state }),

    /** Sends an event to the reply's listeners and to the feeds of everybody who can read it. */
    emit(event: TurnEvent) {
      const record = number(event);
      toListeners(record);
      // Feeds get the event with the open approval prompts, if there are any. The whole state goes
      // out when the reply starts and when it finishes.
      tell('stream_event', {
        event: record,
        state: state.approval_prompts.length ? { approval_prompts: state.approval_prompts } : {},
      });
    },

    // Both flags are set before anything is sent, so stream_done carries the completed state.
    // Listeners get the last event before their streams close.
    finish(event: TurnEvent) {
      state.reply_complete = true;
      state.thinking_active = false;
      toListeners(number(event));
      tell('stream_done', { state });
      for (const stream of [...listeners.keys()]) stream.close();
    },

    /** A new stream with the same key replaces the old one. */
    listen(stream: EventStream, key?: string) {
      for (const [other, otherKey] of listeners) {
        // A stream without a key replaces nothing and is not replaced by others.
        if (!key || otherKey !== key) continue;
        // Sent before closing, so that the client can tell a replacement from the end of the
        // reply.
        other.send({ type: 'superseded' });
        other.close();
      }
      listeners.set(stream, key);
    },
    unlisten: (stream: EventStream) => listeners.delete(stream),
    cutListeners() {
      for (const stream of [...listeners.keys()]) stream.cut();
    },

    waitForAnswer(id: string) {
      return new Promise<string>((resolve, reject) => {
        answers.set(id, resolve);
        // A signal that was aborted earlier fires no further event, so without this check a wait
        // begun after the stop would hang. Whether answered or stopped, the id is removed
        // afterwards.
        if (stop.signal.aborted) reject(new Stopped());
        stop.signal.addEventListener('abort', () => reject(new Stopped()), { once: true });
      }).finally(() => answers.delete(id));
    },
    /** False when nothing waits for this answer. */
    answer(id: string, text: string) {
      const deliver = answers.get(id);
      deliver?.(text);
      return deliver !== undefined;
    },
    waitsFor: (id: string) => answers.has(id),

    stop() {
      // Set first, because abort runs its listeners at once and they should find the reply
      // cancelled.
      state.is_cancelled = true;
      stop.abort();
    },
  };
}

export type Turn = ReturnType<typeof createTurn>;
