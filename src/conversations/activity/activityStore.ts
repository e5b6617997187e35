import { ImmutableMap } from '@/lib/immutableMap';
import { anything, either, fields, number, oneOf, type Read, record, text } from '@/lib/readers';
import { createStore } from '@/lib/store';
import type { ReplyContent } from '../reply/replyContent';

const userMessage = record(
  { id: text },
  { content: anything, additional_kwargs: fields, timestamp: either(text, number) },
);
/** The newest message of the user in a turn, as its sender or the server describes it. */
export type ActivityUserMessage = Read<typeof userMessage>;

/** The turn that the conversation shows. */
export const activityDetails = record(
  {},
  {
    /** "pending:" and the id of the user's message until the server has named the session. */
    sessionId: text,
    startedAt: number,
    /** Of the newest state or event taken in. */
    revision: number,
    metadata: fields,
    /** The message that opened the turn. */
    rootUserMessageId: text,
    lastUserMessage: userMessage,
    runLocation: oneOf('cloud'),
    /** Under which the server saves the reply. */
    assistantMessageId: text,
  },
);

/**
 * connecting: a message is on its way, and no word of the reply to it has come yet.
 * streaming: the reply is arriving.
 * settling: it has ended, and the saved history is awaited.
 * offline: it ran when the app was last open, and nothing has been heard of it since.
 */
export const activityPhase = oneOf('idle', 'connecting', 'streaming', 'settling', 'offline');
export type ActivityPhase = Read<typeof activityPhase>;

export type ChatActivity = Read<typeof activityDetails> & {
  readonly conversationId: string;
  readonly phase: ActivityPhase;
  /** A reply is awaited or being written. */
  readonly isStreaming: boolean;
  readonly updatedAt: number;
  readonly reply: ReplyContent & { text: string };
};

/** Takes the place of a whole reply: nothing of an earlier one stays. */
export const NO_REPLY = { reply: { text: '' }, assistantMessageId: undefined };

export type ChatActivitySnapshot = {
  readonly userId: string | null;
  /** What was stored of this user has been read. */
  readonly hydrated: boolean;
  /** Names the last record of the account feed that was handled. */
  readonly cursor: string | null;
  readonly connection: 'disconnected' | 'connecting' | 'connected' | 'offline';
  /** A record that did not change stays the same object. */
  readonly activities: ImmutableMap<ChatActivity>;
  /** The conversations whose `isStreaming` holds: the same object until that changes for one of them. */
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

/** Changed only by the files of this folder. */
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

/** The one way in which an activity changes: one new record, one notice. */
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

/** Whoever follows the account feed checks the running replies when a screen asks for it. */
export function registerActivityVerifier(verify: () => void): () => void {
  verifier = verify;
  return () => {
    if (verifier === verify) verifier = null;
  };
}

/** For screens that may have been showing old news: the drawer when it opens, a project that comes back. */
export const verifyLiveActivity = () => verifier?.();
