import { requestAiDataConsent } from '@/api/gates/gateRequesters';
import type { OutboxRow } from '@/cache/outbox/outboxStore';
import { setLive } from '@/chat/live/liveReplyState';
import type { OpenChat } from '@/chat/openChat';
import { stillShown } from '@/chat/opening/chatIdentity';
import { startStream } from '@/chat/reply/startStream';
import { scrollToBottom } from '@/chat/scrolling/scrollPosition';
import { changeRows } from '@/chat/transcript/rowChanges';
import { recordConversationUserMessage, registerLocalUserMessage } from '@/conversations/activity/localSends';
import { nextId } from '@/conversations/transcript/localIds';
import { ImpactFeedbackStyle, impactAsync } from '@/platform/haptics';
import { optimisticRows } from './optimisticRows';
import { chatOutbox } from './queue/chatOutbox';
import { outboxCallbacks, reportQueueSaveFailed } from './queue/outboxCallbacks';
import { holdSendUntilReady, readyToSend } from './readyToSend';

/** A text instead of what stands in the composer, which keeps it. */
type SendOptions = { text?: string; continueReply?: boolean };

/** What the composer holds, as a message that waits to be sent. */
function messageOfComposer(chat: OpenChat): OutboxRow {
  return {
    id: nextId('u'),
    status: 'sending',
    text: chat.composerText.get().trim(),
    files: [],
    replyTo: chat.replyQuote.get(),
    pendingApp: chat.pendingApp.get(),
    scenario: chat.scenarioChip.get(),
    mentionChips: chat.mentionChips.get(),
    mentionBots: [],
    skill: chat.skillChip.get(),
    localDevice: null,
    selection: chat.selection.get(),
  };
}

function clearComposer(chat: OpenChat) {
  chat.sentEchoRef = { text: chat.composerText.get(), at: Date.now() };
  chat.composerText.set('');
  chat.replyQuote.set(null);
  chat.pendingApp.set(null);
  chat.scenarioChip.set(null);
  chat.mentionChips.set([]);
  chat.mentionBots.set([]);
  chat.skillChip.set(null);
}

/** One send at a time, and none that the user has not agreed to. */
async function inTurn(chat: OpenChat, step: () => Promise<boolean>): Promise<boolean> {
  if (chat.liveReply.get() || chat.sendingRef) return false;
  chat.sendingRef = true;
  try {
    const isShown = stillShown(chat);
    return (await requestAiDataConsent()) && isShown() && (await step());
  } finally {
    chat.sendingRef = false;
  }
}

/**
 * Sends what stands in the composer. False when it was refused: then the composer keeps it. What is sent shows at
 * once and lies in the outbox until the server has it.
 */
export async function send(chat: OpenChat, options: SendOptions = {}): Promise<boolean> {
  const message = { ...messageOfComposer(chat), ...(options.text && { text: options.text }) };
  if (!message.text) return false;
  if (!readyToSend(chat)) {
    holdSendUntilReady(chat);
    return false;
  }
  return inTurn(chat, () => {
    if (!options.text) clearComposer(chat);
    return sendMessage(chat, message);
  });
}

/** Tries once more with a message that did not go through. It keeps its id: the server takes it only once. */
export const resend = (chat: OpenChat, message: OutboxRow) =>
  inTurn(chat, () => sendMessage(chat, { ...message, status: 'sending' }));

async function sendMessage(chat: OpenChat, message: OutboxRow): Promise<boolean> {
  const conversationId = chat.conversationId.get();
  const { id, text, selection } = message;
  const { user, reply } = optimisticRows(text, message);
  const isNewConversation = chat.chatRows.get().length === 0;
  chat.chatUsedRef = true;
  void impactAsync(ImpactFeedbackStyle.Light);
  registerLocalUserMessage(conversationId, id);
  recordConversationUserMessage(conversationId, { id, content: text, timestamp: user.at });
  changeRows(chat, (rows) => [...rows, user, reply]);
  chat.liveRowIdRef = reply.id;
  setLive(chat, true);
  scrollToBottom(chat);

  const outbox = chatOutbox(chat);
  const isStored = await outbox
    .update((rows) => [...rows.filter((row) => row.id !== id), message])
    .then(
      () => true,
      () => false,
    );
  if (!isStored) reportQueueSaveFailed(chat);
  return startStream(chat, {
    conversationId,
    message: text,
    replyRowId: reply.id,
    clientMsgId: id,
    isNewConversation,
    selection,
    scenarioIntent: message.scenario ?? undefined,
    skillId: message.skill?.id,
    mentionConnectors: message.mentionChips.map((chip) => chip.id),
    outbox: isStored ? outboxCallbacks(chat, outbox, id) : undefined,
  });
}
