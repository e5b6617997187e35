import { ImmutableMap } from '@/lib/immutableMap';
import { anything, either, fields, number, oneOf, type Read, record, text } from '@/lib/readers';
import { createStore } from '@/lib/store';
import type { ReplyContent } from '../reply/replyContent';

const readUserMessage = record(
  { id: text },
  { content: anything, additional_kwargs: fields, timestamp: either(text, number) },
);
export type ActivityUserMessage = Read<typeof readUserMessage>;

export const activityDetails = record(
  {},
  {
    /** "pending:" and the id of the user's message, until the server has named the session. */
    sessionId: text,
    startedAt: number,
    /** Increases with each event of the reply. */
    revision: number,
    metadata: fields,
    /** The message that started the turn. */
    rootUserMessageId: text,
    lastUserMessage: readUserMessage,
    /** Set if the reply runs in the cloud because the chosen computer is offline. */
    runLocation: oneOf('cloud'),
    assistantMessageId: text,
  },
);

/**
 * "connecting": a message was sent, but its reply hasn't started. "settling": the reply has ended, but isn't
 * among the saved messages yet. "offline": the reply was running when the app was last open, and the server
 * hasn't been asked yet.
 */
export const activityPhase = oneOf('idle', 'connecting', 'streaming', 'settling', 'offline');
type ActivityPhase = Read<typeof activityPhase>;

export type ChatActivity = Read<typeof activityDetails> & {
  readonly conversationId: string;
  readonly phase: ActivityPhase;
  readonly isStreaming: boolean;
  readonly updatedAt: number;
  readonly reply: ReplyContent & { text: string };
};

export const NO_REPLY = { reply: { text: '' }, assistantMessageId: undefined };

export type ChatActivitySnapshot = {
  readonly userId: string | null;
  /** False until the activities stored on the device are loaded. */
  readonly hydrated: boolean;
  /** The position of the last record handled from the account's event stream. */
  readonly cursor: string | null;
  readonly connection: 'disconnected' | 'connecting' | 'connected' | 'offline';
  readonly activities: ImmutableMap<ChatActivity>;
  /** Conversations with `isStreaming`. The set stays the same object until that changes for one of them. */
  readonly streamingIds: ReadonlySet<string>;
};

export const NO_ACTIVITIES: ChatActivitySnapshot = {
  userId: null,
  hydrated: false,
  cursor: null,
  connection: 'disconnected',
  activities: ImmutableMap.of(),
  streamingIds: new Set(),
};

/** Changed only by files of this folder. */
export const activityStore = createStore(NO_ACTIVITIES);

export const getChatActivitySnapshot = activityStore.get;
export const subscribeChatActivity = activityStore.subscribe;
export const activityOf = (conversationId: string): ChatActivity | undefined =>
  activityStore.get().activities.get(conversationId);

function withStreaming(ids: ReadonlySet<string>, id: string, streaming: boolean): ReadonlySet<string> {
  if (ids.has(id) === streaming) return ids;
  const next = new Set(ids);
  if (streaming) next.add(id);
  else next.delete(id);
  return next;
}

export type ActivityPatch = Partial<Omit<ChatActivity, 'conversationId' | 'isStreaming' | 'updatedAt'>>;

export function patchActivity(conversationId: string, patch: ActivityPatch): ChatActivity {
  const snapshot = activityStore.get();
  const previous = snapshot.activities.get(conversationId);
  const phase = patch.phase ?? previous?.phase ?? 'idle';
  const isStreaming = phase === 'connecting' || phase === 'streaming';
  const activity: ChatActivity = {
    ...NO_REPLY,
    ...previous,
    ...patch,
    conversationId,
    phase,
    isStreaming,
    updatedAt: Date.now(),
  };
  activityStore.set({
    ...snapshot,
    activities: snapshot.activities.with(conversationId, activity),
    streamingIds: withStreaming(snapshot.streamingIds, conversationId, isStreaming),
  });
  return activity;
}

export function setChatActivityConnection(connection: ChatActivitySnapshot['connection']) {
  const snapshot = activityStore.get();
  if (connection !== snapshot.connection) activityStore.set({ ...snapshot, connection });
}

export function setChatActivityCursor(cursor: string | null | undefined) {
  const snapshot = activityStore.get();
  if (cursor && cursor !== snapshot.cursor) activityStore.set({ ...snapshot, cursor });
}

let verifier: (() => void) | null = null;

/** `verify` asks the server which replies are running. Returns a function that removes it. */
export function registerActivityVerifier(verify: () => void): () => void {
  verifier = verify;
  return () => {
    if (verifier === verify) verifier = null;
  };
}

/** For screens that may show an old state, such as the drawer when it opens. */
export const verifyLiveActivity = () => verifier?.();
