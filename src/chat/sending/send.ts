import { isDefinitelyOffline } from '@/api/connection/reconnects';
import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import type { Outbox, OutboxRow } from '@/cache/outbox/outboxStore';
import { answerLiveAsk, waitingAsk } from '@/chat/asks/liveAsk';
import { clearDraft } from '@/chat/draft/draft';
import { isUploading } from '@/chat/draft/stagedUploads';
import type { OpenChat } from '@/chat/openChat';
import { outboxCallbacks } from '@/chat/outbox/outboxCallbacks';
import { startStream } from '@/chat/replies/startStream';
import { stillShown } from '@/chat/state/chatIdentity';
import { isBotChat } from '@/chat/state/conversationKind';
import { isProcessing } from '@/chat/state/processingFiles';
import { changeRows } from '@/chat/state/rowChanges';
import { beginRun } from '@/chat/state/run';
import { t } from '@/i18n/translation';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { bodyText, isOfComposer, messageOf, type SendOptions, turnOf } from './messageParts';
import { replyRowTo } from './optimisticRows';
import { editedMessage, queueMessage } from './queueMessage';
import { holdSendUntilReady, isOutOfReach, readyToSend } from './readyToSend';
import type { Sent } from './sent';
import { recordSent, startSend } from './startSend';
import { steerMessage } from './steerMessage';
import { uploadFiles } from './uploadFiles';

/** Guests read, or write messages without apps. */
function mayWriteHere(chat: OpenChat, { pendingApp }: OutboxRow): boolean {
  const role = chat.memberRole.get();
  if (role === 'member' && pendingApp) chat.surroundings.toast.info(t('chatMembers.notHere'));
  return role !== 'viewer' && !(role === 'member' && pendingApp);
}

/** Plain words that are typed while the reply waits for an answer are the answer. */
async function answerInComposer(chat: OpenChat, message: OutboxRow) {
  const { text, files, replyTo, pendingApp, scenario, skill, mentionChips } = message;
  const isPlain =
    text && !files.length && !replyTo && !pendingApp && !scenario && !skill && !mentionChips.length;
  const waiting = isPlain && !isDefinitelyOffline() && !isBotTurn(chat, message) ? waitingAsk(chat) : null;
  if (!waiting?.live || waiting.ask.questions || isGuestRole(chat.memberRole.get())) return 'not wanted';
  // A second tap must not send the answer as a message, too.
  chat.startingSend.set(true);
  try {
    const outcome = await answerLiveAsk(chat, waiting, text);
    if (outcome === 'delivered' && chat.draft.get().text.trim() === text) clearDraft(chat);
    return outcome;
  } finally {
    chat.startingSend.set(false);
  }
}

/**
 * Sends what stands in the composer, or what the caller gives. False when it was refused or has failed: the message
 * is where it was, or waits above the composer. Whatever is sent shows at once.
 */
export async function send(chat: OpenChat, options: SendOptions = {}): Promise<boolean> {
  const message = messageOf(chat, options);
  if (!mayWriteHere(chat, message)) return false;
  if ((!bodyText(message) && !message.files.length) || isProcessing(chat)) return false;
  if (!readyToSend(chat)) {
    if (options.text !== undefined) return false;
    if (isOutOfReach(chat)) return queueMessage(chat, message, true);
    holdSendUntilReady(chat);
    return false;
  }
  const ofComposer = isOfComposer(options);
  // Where it goes is decided with all that belongs to it.
  if (options.text === undefined && chat.arrivingFiles.get() > 0) {
    chat.sendWaitsFor.set('uploads');
    return false;
  }
  const isEdited = ofComposer && editedMessage(chat) !== undefined;
  if (ofComposer && !isEdited && !chat.startingSend.get()) {
    const answer = await answerInComposer(chat, message);
    if (answer !== 'not wanted') return answer === 'delivered';
  }
  if ((isDefinitelyOffline() || isEdited) && !options.continueReply) {
    return queueMessage(chat, message, ofComposer);
  }
  if (options.text === undefined && isUploading(chat)) {
    chat.sendWaitsFor.set('uploads');
    return false;
  }

  const take = () => {
    const newest = messageOf(chat, options);
    return bodyText(newest) || newest.files.length ? newest : null;
  };
  const { continueReply } = options;
  const sent = await startSend(chat, take, { isOfComposer: ofComposer, continueReply });
  return typeof sent === 'object' && deliver(chat, sent);
}

/** Sends the first of the waiting messages. What becomes of it stands in the outbox. */
export async function sendQueued(chat: OpenChat, outbox: Outbox, id: string): Promise<void> {
  const mark = (from: OutboxRow['status'], to: OutboxRow['status']) =>
    outbox.update((rows) =>
      rows[0]?.id === id && rows[0].status === from
        ? rows.map((row, place) => (place === 0 ? { ...row, status: to } : row))
        : rows,
    );
  const isShown = stillShown(chat);
  const take = async () => {
    const rows = await mark('queued', 'sending');
    return rows.find((row) => row.id === id && row.status === 'sending') ?? null;
  };
  const sent = await startSend(chat, take, { isQueued: true });
  if (sent === 'busy') return;
  if (sent !== 'refused') return void (await deliver(chat, sent));
  // The chat was left in between: its next visit sends the message. Who said no has to ask for it again.
  await mark('sending', 'queued');
  if (isShown()) await mark('queued', 'failed');
}

/** Bots answer in turns of their own: nothing can be put into them. */
function isBotTurn(chat: OpenChat, { mentionBots }: OutboxRow): boolean {
  const { bot } = chat.run.get();
  return isBotChat(chat.record.get()) || mentionBots.length > 0 || Boolean(bot && (!bot.ended || bot.next));
}

/** From the row in the transcript to the reply that is being written, or to the reply that runs already. */
async function deliver(chat: OpenChat, sent: Sent): Promise<boolean> {
  const blocks = await uploadFiles(chat, sent);
  if (!blocks) return false;
  if (blocks.length) recordSent(sent.conversationId, sent.message, sent.continueReply, blocks);
  if (!sent.wasLive || isBotTurn(chat, sent.message)) return startTurn(chat, sent, blocks);
  const outcome = await steerMessage(chat, sent, blocks);
  return outcome === 'next turn' ? startTurn(chat, sent, blocks) : outcome !== 'failed';
}

/** The reply that was to take the message in is over, or is a bot's: another one follows. */
function showNextReply(chat: OpenChat, { message, replyRowId }: Sent) {
  changeRows(chat, (rows) =>
    rows.some(({ id }) => id === replyRowId) ? rows : [...rows, replyRowTo(message.id, replyRowId)],
  );
  beginRun(chat, replyRowId);
}

async function startTurn(chat: OpenChat, sent: Sent, blocks: readonly AttachmentBlock[]): Promise<boolean> {
  const { message, conversationId, replyRowId, continueReply, isFirst } = sent;
  const isStored = await sent.stored;
  if (sent.wasLive && sent.isShown()) {
    recordSent(conversationId, message, continueReply, blocks);
    showNextReply(chat, sent);
  }
  return startStream(chat, {
    ...turnOf(message, conversationId, blocks),
    replyRowId,
    isNewConversation: isFirst,
    continueReply,
    outbox: isStored ? outboxCallbacks(chat, sent) : undefined,
  });
}
