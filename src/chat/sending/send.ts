import type { Outbox, OutboxRow } from '@/cache/outbox/outboxStore';
import type { OpenChat } from '@/chat/openChat';
import { sendsWithoutRequest } from '@/chat/outbox/unconfirmedSends';
import { stillShown } from '@/chat/state/chatIdentity';
import { whileMarked } from '@/lib/whileMarked';
import { userAgrees } from './agreements';
import { bodyText, messageOf, type SendOptions, sendsDraft } from './messageParts';
import { queueMessage } from './queueMessage';
import { belongsInQueue, maySend, readyToSend, waitsForFiles, waitUntilReady } from './readyToSend';
import type { SentMessage } from './sentMessage';
import { isBotTurn, startTurn } from './startTurn';
import { steerMessage } from './steerMessage';
import { type Origin, recordSent, storeAndShow } from './storeAndShow';
import { answerByTyping, askToAnswer } from './typedAnswer';
import { uploadFiles } from './uploadFiles';

/**
 * Sends the draft, or the message in `options`. Returns false if that was refused or failed: the message is
 * then in the composer or in the tray above it.
 */
export async function send(chat: OpenChat, options: SendOptions = {}): Promise<boolean> {
  const message = messageOf(chat, options);
  if (!maySend(chat, message)) return false;
  if (!readyToSend(chat)) return waitUntilReady(chat, message, options);

  const ask = askToAnswer(chat, message, options);
  const answer = ask ? await answerByTyping(chat, ask, message.text) : 'not wanted';
  if (answer !== 'not wanted') return answer === 'delivered';

  if (waitsForFiles(chat, options)) {
    chat.sendWaitsFor.set('uploads');
    return false;
  }
  if (belongsInQueue(chat, options))
    return queueMessage(chat, message, { fromComposer: sendsDraft(options) });

  const readMessage = () => {
    const newest = messageOf(chat, options);
    return bodyText(newest) || newest.files.length ? newest : null;
  };
  const { continueReply } = options;
  return (
    (await sendAfterConsent(chat, readMessage, { fromComposer: sendsDraft(options), continueReply })) === true
  );
}

/** Sends the first message of the outbox. */
export async function sendQueued(chat: OpenChat, outbox: Outbox, id: string): Promise<void> {
  /** Returns the changed message, or null if its status isn't `from`. */
  const changeStatus = async (from: OutboxRow['status'], to: OutboxRow['status']) => {
    const changed: OutboxRow[] = [];
    await outbox.update((rows) => {
      const [head, ...others] = rows;
      if (head?.id !== id || head.status !== from) return rows;
      const next = { ...head, status: to };
      changed.push(next);
      return [next, ...others];
    });
    return changed[0] ?? null;
  };
  const isShown = stillShown(chat);
  let isClaimed = false;
  /** Two screens may show the chat: only the one that changes the status sends the message. */
  const claim = async () => {
    const message = await changeStatus('queued', 'sending');
    isClaimed = message !== null;
    return message;
  };
  if ((await sendAfterConsent(chat, claim, { fromQueue: true })) !== 'refused') return;
  // If the chat was closed meanwhile, the next visit sends the message. If the user declined, only the user
  // can send it again.
  if (isClaimed) await changeStatus('sending', 'queued');
  if (isShown()) await changeStatus('queued', 'failed');
}

/**
 * Stores the message in the outbox, shows it, uploads its files, and sends it into the running reply or
 * starts a new one. `takeMessage` returns the message as it is after the user's consent.
 */
async function sendAfterConsent(
  chat: OpenChat,
  takeMessage: () => Promise<OutboxRow | null> | OutboxRow | null,
  origin: Origin,
): Promise<boolean | 'busy' | 'refused'> {
  const sent = await oneAtATime(chat, async (isShown) => {
    if (!(await userAgrees(chat, isShown))) return 'refused';
    const message = await takeMessage();
    return message && isShown() ? storeAndShow(chat, message, origin) : 'refused';
  });
  if (typeof sent === 'string') return sent;
  return whileMarked(sendsWithoutRequest, [sent.message.id], () => uploadAndSend(chat, sent));
}

async function uploadAndSend(chat: OpenChat, sent: SentMessage): Promise<boolean> {
  const blocks = await uploadFiles(chat, sent);
  if (!blocks) return false;
  if (blocks.length) recordSent(sent.conversationId, sent.message, sent.continueReply, blocks);
  if (sent.wasLive && !isBotTurn(chat, sent.message)) {
    const outcome = await steerMessage(chat, sent, blocks);
    if (outcome !== 'next turn') return outcome !== 'failed';
  }
  return startTurn(chat, sent, blocks);
}

/** Returns "busy" while another message is being sent, so that messages stay in order. */
async function oneAtATime<T>(
  chat: OpenChat,
  start: (isShown: () => boolean) => Promise<T>,
): Promise<T | 'busy'> {
  if (chat.startingSend.get() || chat.regenerating.get()) return 'busy';
  chat.startingSend.set(true);
  try {
    return await start(stillShown(chat));
  } finally {
    chat.startingSend.set(false);
  }
}
