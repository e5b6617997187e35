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

export type BotTurn = {
  readonly sender?: BotSender;
  readonly ended: boolean;
  /** Name of the bot that answers next. */
  readonly next?: string;
};

/** The running or last reply of a chat. Changed only by the functions in this file. */
type Run = {
  /** Whether a reply is running, requested here or elsewhere. */
  readonly isLive: boolean;
  /** The row that shows the reply. */
  readonly rowId: string | null;
  /** The connection that receives the reply. */
  readonly reading: ReplyReading | null;
  /** Set when the user has stopped the reply, with the id of its question. */
  readonly stopped: { readonly messageId: string | undefined } | null;
  /** The bot that is writing or wrote last; null in chats with the assistant. */
  readonly bot: BotTurn | null;
  /** Whether the reply was requested on this screen. */
  readonly requestedHere: boolean;
  /** Whether the server has confirmed the message that requests the reply. */
  readonly isAccepted: boolean;
  /** Whether the reply runs in the cloud although a computer was chosen. */
  readonly usesCloudFallback: boolean;
  /** In milliseconds; 0 before the first reply. */
  readonly endedAt: number;
};

const NO_RUN: Run = {
  isLive: false,
  rowId: null,
  reading: null,
  stopped: null,
  bot: null,
  requestedHere: false,
  isAccepted: false,
  usesCloudFallback: false,
  endedAt: 0,
};

export const runState = (isLive: boolean, rowId: string | null) => ({
  run: createStore<Run>({ ...NO_RUN, isLive, rowId }),
});

function updateRun({ run }: OpenChat, changes: Partial<Run>) {
  const before = run.get();
  const hasChanged = Object.entries(changes).some(([name, value]) => Reflect.get(before, name) !== value);
  if (hasChanged) run.set({ ...before, ...changes });
}

export const isLive = ({ run }: OpenChat): boolean => run.get().isLive;
export const useIsLive = ({ run }: OpenChat): boolean => run.use((current) => current.isLive);

export function onLiveChange(chat: OpenChat, listener: () => void): () => void {
  let wasLive = isLive(chat);
  return chat.run.subscribe(() => {
    if (isLive(chat) === wasLive) return;
    wasLive = !wasLive;
    listener();
  });
}

/** Shows a reply that was requested on this screen as running. */
export function beginRun(chat: OpenChat, rowId: string) {
  const { bot, reading, rowId: before } = chat.run.get();
  // The previous bot's reply continues on the server, and its text stays in its own row.
  if (bot && before && before !== rowId) changeRow(chat, before, settleAssistantBubble);
  // The previous connection stays until `startReading` ends it.
  updateRun(chat, { ...NO_RUN, isLive: true, rowId, reading, requestedHere: true });
}

/** Shows a running reply that was requested earlier or elsewhere. */
export const joinRun = (chat: OpenChat, rowId: string | null, bot = chat.run.get().bot) =>
  updateRun(chat, { isLive: true, rowId, bot, stopped: null, isAccepted: true });

/** Also called after the chat was closed, because `untilAccepted` may be waiting. */
export function markAccepted(chat: OpenChat, rowId: string) {
  if (chat.run.get().rowId === rowId) updateRun(chat, { isAccepted: true });
}

/** Resolves to false if the message didn't arrive and no reply is running. */
export const untilAccepted = ({ run }: OpenChat) =>
  new Promise<boolean>((resolve) => {
    const check = () => {
      const { isLive, isAccepted } = run.get();
      if (isLive && !isAccepted) return;
      stop();
      resolve(isLive);
    };
    const stop = run.subscribe(check);
    check();
  });

/** Receives the reply with `read`. An earlier connection is no longer listened to, but its message is still sent. */
export function startReading(chat: OpenChat, read: (isCurrent: () => boolean) => ReplyReading) {
  const isShown = stillShown(chat);
  chat.run.get().reading?.abandon();
  // `read` gets a check that compares with its own result, which doesn't exist yet.
  const started: { reading?: ReplyReading } = {};
  started.reading = read(() => chat.run.get().reading === started.reading && isShown());
  updateRun(chat, { reading: started.reading });
}

const endedRun = ({ bot }: Run): Partial<Run> => ({
  isLive: false,
  reading: null,
  bot: bot && { ...bot, ended: true, next: undefined },
  requestedHere: false,
  endedAt: Date.now(),
});

/** Later events of the stopped reply are ignored, here and in the account's event stream. */
export function stopRun(chat: OpenChat) {
  const { reading } = chat.run.get();
  const messageId = chat.chatRows.get().findLast(({ role }) => role === 'user')?.id;
  updateRun(chat, { ...endedRun(chat.run.get()), stopped: { messageId } });
  reading?.abort();
}

export const endRun = (chat: OpenChat) => updateRun(chat, endedRun(chat.run.get()));

/** The connection has ended, but the reply still counts as running. */
export const forgetReading = (chat: OpenChat) => updateRun(chat, { reading: null });

export const setUsesCloudFallback = (chat: OpenChat, usesCloudFallback: boolean) =>
  updateRun(chat, { usesCloudFallback });
