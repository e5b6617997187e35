import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import type { OpenChat } from '@/chat/openChat';
import { readyToSend } from '@/chat/sending/readyToSend';
import { send } from '@/chat/sending/send';
import { stillShown } from '@/chat/state/chatIdentity';
import { flushStreamedText, type Rows, rowById } from '@/chat/state/rowChanges';
import { isLive } from '@/chat/state/run';
import { displayItems } from '@/chat/transcript/displayItems';
import { readNewestMessages } from '@/conversations/messages/messagesQuery';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { fromHistory } from '@/conversations/transcript/historyRows';
import { nextId } from '@/conversations/transcript/localIds';
import { isStoppedReply } from '@/conversations/transcript/replyMarks';
import { splitSteeredReplies } from '@/conversations/transcript/steeredReplies';
import { pause } from '@/lib/pause';
import { messageToPlainText } from '@/render/plain-text/messageToPlainText';
import { sharedVoiceCall } from '@/voice/call/session/sharedCall';
import type { DelegatedTask, TaskResult } from '@/voice/call/session/voiceCall';

const MAX_TASK_LENGTH = 4000;
const MAX_ANSWER_LENGTH = 6000;
const CHECK_EVERY_MS = 600;
const ASK_SERVER_EVERY_MS = 3000;
const READY_WITHIN_MS = 10_000;
const GIVE_UP_AFTER_MS = 240_000;

const FAILED: TaskResult = { ok: false, text: '' };

const replyTo = (items: Rows, id: string): ChatRow | undefined => {
  const index = items.findIndex((row) => row.id === id);
  return index < 0 ? undefined : items.slice(index + 1).find(({ role }) => role === 'assistant');
};

/** Returns undefined until the reply has ended. */
const shownReply = (chat: OpenChat, id: string) =>
  isLive(chat) ? undefined : replyTo(displayItems(chat, flushStreamedText(chat)), id);

/** For a user who is in another chat or app, where the end of the reply isn't reported. */
async function savedReply(conversationId: string, id: string) {
  const { is_streaming: isRunning, reply_complete: isComplete } = await api.streamingStatus(conversationId);
  if (isRunning && !isComplete) return undefined;
  const saved = await readNewestMessages(queryClient, conversationId).catch(() => null);
  return saved ? replyTo(splitSteeredReplies(saved.messages.map(fromHistory)), id) : undefined;
}

function resultOf(reply: ChatRow): TaskResult | null {
  if (reply.errored || isStoppedReply(reply.text)) return FAILED;
  const text = messageToPlainText(reply.text).trim().slice(0, MAX_ANSWER_LENGTH);
  // Until the server has saved the reply, text may still arrive. A saved reply without text is a card or a picture.
  return text || reply.persisted ? { ok: true, text } : null;
}

/** Reports once that the chat shows the task, so that the spoken answer isn't shown there as well. */
function notifyWhenShown({ chatRows }: OpenChat, id: string, notify: () => void): () => void {
  const stop = chatRows.subscribe(() => {
    if (!rowById(chatRows.get(), id)) return;
    stop();
    notify();
  });
  return stop;
}

/**
 * Sends a task that the voice in a call can't do itself as a message of the chat, and returns the reply, which
 * the voice then tells.
 */
export async function voiceDelegate(chat: OpenChat | undefined, task: DelegatedTask): Promise<TaskResult> {
  const text = task.text.trim().slice(0, MAX_TASK_LENGTH);
  if (!chat || !text) return FAILED;
  const conversationId = chat.conversationId.get();
  const id = nextId('u');
  const isShown = stillShown(chat);
  const stopWatching = notifyWhenShown(chat, id, task.noteShownInChat);
  const readyDeadline = Date.now() + READY_WITHIN_MS;
  while (!readyToSend(chat) && isShown() && Date.now() < readyDeadline) await pause(CHECK_EVERY_MS);
  const isSent = await send(chat, { text, id });
  stopWatching();
  if (!isSent) return FAILED;

  const replyDeadline = Date.now() + GIVE_UP_AFTER_MS;
  while (Date.now() < replyDeadline && sharedVoiceCall().conversationId === conversationId) {
    const reply = isShown() ? shownReply(chat, id) : await savedReply(conversationId, id);
    const result = reply && resultOf(reply);
    if (result) return result;
    await pause(isShown() ? CHECK_EVERY_MS : ASK_SERVER_EVERY_MS);
  }
  return FAILED;
}
