import type { OpenChat } from '@/chat/openChat';
import type { ReplyReading } from '@/chat/replies/readReplyAcrossCuts';
import { createStore } from '@/lib/store';
import { stillShown } from './chatIdentity';
import { settleAssistantBubble } from './replyRows';
import { changeRow } from './rowChanges';

export type BotSender = {
  kind: 'bot';
  bot_id: string;
  name: string;
  color?: string;
  shape?: string;
  expression?: string;
};

/** In a chat with bots, whose turn it is. */
export type BotTurn = {
  readonly sender?: BotSender;
  readonly ended: boolean;
  /** The name of the bot that takes over. */
  readonly next?: string;
};

/** The reply that runs in a chat, or ran last: changed by the functions of this file alone. */
export type Run = {
  /** It is running, here or elsewhere. */
  readonly isLive: boolean;
  /** The row that shows it. */
  readonly rowId: string | null;
  /** How this screen reads it; null while it doesn't. */
  readonly reading: ReplyReading | null;
  /** The user stopped it, in answer to which message. */
  readonly stopped: { readonly messageId: string | undefined } | null;
  readonly bot: BotTurn | null;
  /** It was asked for on this screen. */
  readonly isOwn: boolean;
  /** The server has the message that asks for it. */
  readonly isAccepted: boolean;
  /** It runs in the cloud instead of on the chosen computer. */
  readonly inCloud: boolean;
  /** 0 before any. */
  readonly endedAt: number;
};

const NO_RUN: Run = {
  isLive: false,
  rowId: null,
  reading: null,
  stopped: null,
  bot: null,
  isOwn: false,
  isAccepted: false,
  inCloud: false,
  endedAt: 0,
};

export const runState = (isLive: boolean) => ({ run: createStore<Run>({ ...NO_RUN, isLive }) });

function change({ run }: OpenChat, news: Partial<Run>) {
  const before = run.get();
  const isNews = Object.entries(news).some(([name, value]) => Reflect.get(before, name) !== value);
  if (isNews) run.set({ ...before, ...news });
}

export const isLive = ({ run }: OpenChat): boolean => run.get().isLive;
export const useIsLive = ({ run }: OpenChat): boolean => run.use((one) => one.isLive);

/** Calls the listener whenever a reply begins or ends. */
export function onLiveChange(chat: OpenChat, listener: () => void): () => void {
  let wasLive = isLive(chat);
  return chat.run.subscribe(() => {
    if (isLive(chat) === wasLive) return;
    wasLive = !wasLive;
    listener();
  });
}

/** A message asks for a reply, which this row is to show. */
export function beginRun(chat: OpenChat, rowId: string) {
  const { bot, reading, rowId: before } = chat.run.get();
  // A bot that was still writing goes on at the server: what it has said stays in its own row.
  if (bot && before && before !== rowId) changeRow(chat, before, settleAssistantBubble);
  change(chat, { ...NO_RUN, isLive: true, rowId, reading, isOwn: true });
}

/** A reply is running, and this row shows it. */
export const joinRun = (chat: OpenChat, rowId: string | null, bot = chat.run.get().bot) =>
  change(chat, { isLive: true, rowId, bot, stopped: null, isAccepted: true });

/** Also after the chat was left: somebody may wait to stop the reply. */
export function noteAccepted(chat: OpenChat, rowId: string) {
  if (chat.run.get().rowId === rowId) change(chat, { isAccepted: true });
}

/** False: the message did not get there, and no reply runs. */
export const untilAccepted = ({ run }: OpenChat) =>
  new Promise<boolean>((resolve) => {
    const look = () => {
      const { isLive, isAccepted } = run.get();
      if (isLive && !isAccepted) return;
      stop();
      resolve(isLive);
    };
    const stop = run.subscribe(look);
    look();
  });

/** Reads the reply that was asked for, or that runs already. What an older reading still tells is ignored. */
export function readRun(chat: OpenChat, read: (isCurrent: () => boolean) => ReplyReading) {
  const isShown = stillShown(chat);
  chat.run.get().reading?.abandon();
  const own: { reading?: ReplyReading } = {};
  own.reading = read(() => chat.run.get().reading === own.reading && isShown());
  change(chat, { reading: own.reading });
}

const ended = ({ bot }: Run): Partial<Run> => ({
  isLive: false,
  reading: null,
  bot: bot && { ...bot, ended: true, next: undefined },
  isOwn: false,
  endedAt: Date.now(),
});

/** The user wants no more of it. What still comes is ignored, here and in the account's feed. */
export function stopRun(chat: OpenChat) {
  const { reading } = chat.run.get();
  const messageId = chat.chatRows.get().findLast(({ role }) => role === 'user')?.id;
  change(chat, { ...ended(chat.run.get()), stopped: { messageId } });
  reading?.abort();
}

/** Nothing runs any more, as far as this screen knows. */
export const endRun = (chat: OpenChat) => change(chat, ended(chat.run.get()));

/** This screen no longer reads the reply. It may go on. */
export const leaveRun = (chat: OpenChat) => change(chat, { reading: null });

export const noteInCloud = (chat: OpenChat, inCloud: boolean) => change(chat, { inCloud });
