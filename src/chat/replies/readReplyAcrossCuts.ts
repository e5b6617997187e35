import { api } from '@/api/api';
import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import type { StreamingStatus } from '@/api/endpoints/chat/replyControl';
import type { ResumeBase } from '@/api/endpoints/chat/resumeProofs';
import { session } from '@/api/session/session';
import type { HistoryMessage } from '@/cache/messages/historyPages';
import { activityOf } from '@/conversations/activity/activityStore';
import { replyEvent, turnEnded, turnRunning } from '@/conversations/activity/chatEvents';
import { isLocalInFlightSend } from '@/conversations/activity/localSends';
import {
  finishConversationActivityFromDirectStream,
  settleConversationActivity,
} from '@/conversations/activity/replyEnds';
import { type EventOf, eventText, type StreamEvent } from '@/conversations/reply/streamEvents';
import { voiceCallInProgress } from '@/platform/sound/callInProgress';
import { onAppReturn } from '@/platform/system/appLeft';
import { appState } from '@/platform/system/appState';
import { joinSession } from './streams/joinSession';
import { createRejoinPause } from './streams/rejoinPause';
import {
  newClientMessageId,
  type RunOptions,
  runSession,
  type StreamHandle,
  type StreamListener,
} from './streams/runSession';
import { hasStalled } from './streams/stalledStreams';

/** So often in a row nobody may be able to say what became of a message that may not have arrived. */
const MOST_SILENCES = 5;

type LastWord = EventOf<'done' | 'cancelled' | 'error'>;

export type ReplyEnd =
  /** The reply said so itself. It may be another one than was asked for, which ran when that was looked for. */
  | { how: 'told'; event: LastWord; isOther: boolean }
  /** Nothing ran, and nobody had expected it. */
  | { how: 'none' }
  /** It was over when the server was asked. What there is of it stands in the saved messages, if anywhere. */
  | { how: 'saved'; history: readonly HistoryMessage[]; failure: string | null }
  /** Nobody could be asked. It may still run. */
  | { how: 'unreachable'; failure: string | null };

/** Who shows a reply. */
export type ReplyReader = {
  conversationId: string;
  /** Names the reader's streams: a newer one ends the older. */
  streamKey?: string;
  /** What is shown of the reply already: the server sends only the rest. */
  shown(): ResumeBase | undefined;
  /** A reply is on screen as running: if it doesn't run, its end has to be found. */
  expects?(): boolean;
  /** The server has the message: the reply may run for as long as nobody can be asked. */
  isAccepted?(): boolean;
  /** Whether an error says why the reply failed. Any other may be one of the connection alone. */
  isExplained?(error: EventOf<'error'>): boolean;
  /** The reply runs, and goes on in a new stream once this is done. */
  onRunning?(status: StreamingStatus): void | Promise<void>;
  /** All that the reply tells, up to its last word. */
  onEvent(event: Exclude<StreamEvent, LastWord>): void;
  /** Once; never after the reading was abandoned. */
  onEnd(end: ReplyEnd): void;
  /** The newest saved messages, the oldest first. */
  readHistory(): Promise<readonly HistoryMessage[]>;
};

/** The message that asks for the reply, and who wants to know what becomes of it, also after `abandon`. */
export type ReplyRequest = Omit<RunOptions, keyof StreamListener | 'conversationId'> & {
  /** Nothing more will be heard of the message itself. */
  onRequestClosed?: () => void;
};

export type ReplyReading = StreamHandle & {
  /** Of the message that asked for the reply, as far as it is known. */
  clientMsgId(): string | undefined;
};

/** So many streams of one reply may end with an error that nobody can explain. */
const MOST_STRANGE_ERRORS = 3;

const isLastWord = (event: StreamEvent): event is LastWord =>
  event.type === 'done' || event.type === 'cancelled' || event.type === 'error';

/** So long the server may not know of a message that was sent from here. */
const UNDERWAY_MS = 10_000;

const isOnItsWay = (conversationId: string) =>
  isLocalInFlightSend(conversationId) &&
  Date.now() - (activityOf(conversationId)?.updatedAt ?? 0) < UNDERWAY_MS;

/**
 * Reads a reply to its end, over all the streams that this takes: whenever one breaks, it asks the server how
 * things stand and reads on, or looks into the saved messages. Without a request it joins what runs already.
 */
export function readReplyAcrossCuts(reader: ReplyReader, request?: ReplyRequest): ReplyReading {
  const { conversationId, streamKey } = reader;
  const ownerId = session.getUserId();
  const pause = createRejoinPause();
  let clientMsgId = request && (request.clientMsgId ?? newClientMessageId());
  let isOver = false;
  let silences = 0;
  let joined = false;
  let isOther = false;
  let failure: string | null = null;
  let strangeErrors = 0;
  let isLate = false;
  let stream: StreamHandle | null = null;
  let wake = () => {};

  /** Connections may have died without a word while the app was away, or the network. */
  async function lookAfterStream() {
    wake();
    const current = stream;
    if (!current || current.isClosed()) return;
    const isOwned = () => !isOver && stream === current && !current.isClosed();
    if (!(await hasStalled(current, { conversationId, shown: reader.shown, isOwned }))) return;
    isLate = true;
    current.abandon();
  }
  const stops = [subscribeNetworkReconnect(lookAfterStream), onAppReturn(lookAfterStream)];

  function close() {
    isOver = true;
    for (const stop of stops) stop();
    wake();
  }

  function end(how: ReplyEnd) {
    if (isOver) return;
    close();
    reader.onEnd(how);
  }

  function take(event: StreamEvent) {
    if (isOver) return;
    pause.heard();
    silences = 0;
    const isStrange = event.type === 'error' && joined && reader.isExplained?.(event) === false;
    if (isStrange) {
      failure = eventText(event) || 'Unknown error';
      strangeErrors += 1;
      if (strangeErrors < MOST_STRANGE_ERRORS) return stream?.abandon();
    }
    replyEvent.emit(conversationId, event, event.ai_message_id ?? undefined);
    if (!isLastWord(event)) return reader.onEvent(event);
    if (event.type === 'error') settleConversationActivity(conversationId);
    else {
      const { session_id, revision } = event;
      const answered = isOther ? undefined : clientMsgId;
      finishConversationActivityFromDirectStream(conversationId, session_id, answered, revision);
    }
    end({ how: 'told', event, isOther });
  }

  const listener = (onClose: () => void) => ({
    conversationId,
    onEvent: take,
    onError({ message }: Error) {
      failure = message;
    },
    onClose,
  });

  /** The system lets nobody read in the background, except during a call: then it waits for the return. */
  async function rest() {
    const ms = isLate ? 0 : pause.nextMs();
    isLate = false;
    await new Promise<void>((resolve) => {
      const timer = setTimeout(resolve, ms);
      wake = () => {
        clearTimeout(timer);
        resolve();
      };
    });
    if (isOver || appState.current() !== 'background' || voiceCallInProgress()) return;
    await new Promise<void>((resolve) => {
      wake = resolve;
    });
  }

  async function askAndReadOn() {
    const isOwner = session.getUserId() === ownerId && session.getAccessToken() !== null;
    if (!isOwner) return end({ how: 'unreachable', failure });
    const status = await api.streamingStatus(conversationId, reader.shown());
    if (isOver) return;
    const runs = status.is_streaming && !status.reply_complete;
    // A message that is still on its way to the server will have its reply in a moment.
    if (!runs && !request && isOnItsWay(conversationId)) return;
    if (!runs && !status.unknown && !request && !joined && !reader.expects?.()) return end({ how: 'none' });
    const asked = activityOf(conversationId)?.sessionId;
    const history = status.unknown || runs ? null : await reader.readHistory().catch(() => null);
    if (history) {
      // Another reply may have begun since.
      if (!isOver && activityOf(conversationId)?.sessionId === asked) {
        settleConversationActivity(conversationId);
        turnEnded.emit(conversationId);
      }
      return end({ how: 'saved', history, failure });
    }
    if (!runs) {
      if (status.unknown && reader.isAccepted?.()) return;
      silences += 1;
      if (silences >= MOST_SILENCES) end({ how: 'unreachable', failure });
      return;
    }

    const { session_id, thinking_summary, tool_calls, last_user_message } = status;
    const asking = [status.root_user_message_id, last_user_message?.id].filter(Boolean);
    isOther = request !== undefined && asking.length > 0 && !asking.includes(clientMsgId);
    clientMsgId ??= last_user_message?.id ?? undefined;
    await reader.onRunning?.(status);
    if (isOver) return;
    const resume = {
      text: reader.shown()?.text ?? '',
      thinking: thinking_summary ?? '',
      tools: tool_calls ?? [],
      sessionId: session_id ?? undefined,
    };
    joined = true;
    await new Promise<void>((resolve) => {
      stream = joinSession({ ...listener(resolve), resume, streamKey });
    });
  }

  async function readOn() {
    while (!isOver) {
      await askAndReadOn();
      if (!isOver) await rest();
    }
  }

  if (clientMsgId) turnRunning.emit(conversationId, clientMsgId);
  if (request) {
    const { onRequestClosed, ...run } = request;
    const onClose = () => {
      onRequestClosed?.();
      void readOn();
    };
    stream = runSession({ ...run, clientMsgId, ...listener(onClose) });
  } else {
    // The caller gets its handle before anything is told.
    queueMicrotask(readOn);
  }

  const leave = (how: 'abort' | 'abandon') => () => {
    if (!isOver) close();
    stream?.[how]();
  };
  return {
    clientMsgId: () => clientMsgId,
    abort: leave('abort'),
    abandon: leave('abandon'),
    lastActivityAt: () => stream?.lastActivityAt() ?? 0,
    isClosed: () => isOver,
  };
}
