import type { OpenChat } from '@/chat/openChat';
import { stillShown } from '@/chat/opening/chatIdentity';
import { getChatActivitySnapshot } from '@/conversations/activity/activityStore';
import type { ReplyReading } from '@/conversations/turns/readReply';
import { createStore } from '@/lib/store';

const FRESH_MS = 45_000;

/** A reply of the conversation was running a moment ago, as far as the account's feed knows. */
export function seedLiveNow(conversationId: string): boolean {
  const activity = getChatActivitySnapshot().activities.get(conversationId);
  return activity?.isStreaming === true && Date.now() - activity.updatedAt < FRESH_MS;
}

export type BotSender = {
  kind: 'bot';
  bot_id: string;
  name: string;
  color?: string;
  shape?: string;
  expression?: string;
};

/** An app or a file that is being made for a reply. */
export type RunningBuild = {
  jobId: string;
  kind: string;
  mode?: string;
  resourceType: 'file' | 'app';
  conversationId: string;
};

/** Streamed pieces that wait to be drawn: they all belong to one row. */
export type ChunkBuffer = { asstId: string; text: string; think: string };

export const liveReplyState = (seeded: boolean) => ({
  /** A reply of this chat is running, here or elsewhere. */
  liveReply: createStore(seeded),
  seededLive: seeded,
  /** The row that shows it. */
  liveRowId: null as string | null,
  /** How this screen reads it; null while it doesn't. */
  stream: null as ReplyReading | null,

  /** The user stopped it, in answer to which message. */
  stopped: false,
  stoppedUserId: null as string | null,
  stopping: createStore(false),
  regenerating: createStore(false),

  /** When a turn settled here last; 0 before any. */
  lastSettleAt: 0,

  /** The bot that writes in a bot chat, and its row. */
  replyingBot: createStore<{ id: string; name: string; color?: string | null } | null>(null),
  botTurn: null as { id: string; sender?: BotSender; ended: boolean } | null,

  /** A member of somebody else's chat started the running turn from here. */
  memberTurnChat: createStore(false),
  /** The turn runs in the cloud instead of on the chosen computer; and so does its browser. */
  cloudFallback: createStore(false),
  cloudBrowser: createStore(false),
  runningBuilds: createStore<ReadonlyMap<string, RunningBuild>>(new Map()),

  chunkBuf: null as ChunkBuffer | null,
  /** Ends the scheduled flush. */
  cancelFlush: null as (() => void) | null,
  renderCost: { asstId: '', length: 0, at: 0, cost: 0, since: 0 },
});

const randomPart = () => Math.random().toString(36).slice(2, 10);

/** What the streams of one screen have in common. */
export const streamNumbers = () => ({
  /** Each stream takes the next number: what older ones still tell is ignored. */
  streamGen: 0,
  streamKey: `j${Date.now().toString(36)}${randomPart()}`,
});

/** Whether a reply of the chat runs. Everybody else learns it with the screen. */
export function setLive(chat: OpenChat, live: boolean) {
  chat.liveReply.set(live);
  if (!live) chat.memberTurnChat.set(false);
}

/** Starts a new stream: what older ones still tell is ignored. Gives the test for whether it is still the newest. */
export function takeStream(chat: OpenChat): () => boolean {
  const isShown = stillShown(chat);
  chat.streamGen += 1;
  const generation = chat.streamGen;
  return () => chat.streamGen === generation && isShown();
}
