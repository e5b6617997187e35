import { isCutOff } from '@/api/connection/connectionStatus';
import { isPassing } from '@/api/request/apiError';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { createAgain } from '@/chat/conversation/newConversation';
import { isUploading } from '@/chat/draft/stagedUploads';
import { rereadHistory } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { isProcessing } from '@/chat/state/processingFiles';
import { t } from '@/i18n/translation';
import { bodyText, isOfComposer, type SendOptions } from './messageParts';
import { editedMessage, queueMessage } from './queueMessage';

/**
 * The chat has its conversation, and it is known what stands in it, and on which computer it runs. What is sent while
 * all of it is being erased would go, too.
 */
export const readyToSend = (chat: OpenChat) =>
  !isNewChat(chat) &&
  chat.runPlaceKnown.get() &&
  !chat.clearingChat.get() &&
  (chat.createdHere.get() || chat.historyQuery.get().isSuccess);

/** Nobody can say what stands in the chat: what is written for it waits in its queue. */
export const isOutOfReach = (chat: OpenChat) =>
  !isNewChat(chat) && chat.runPlaceKnown.get() && (isCutOff() || isPassing(chat.historyQuery.get().error));

/**
 * The message waits in the queue of a chat that nobody can read just now; else in the composer, until the chat is
 * ready. What doesn't come from there is refused.
 */
export async function waitUntilReady(
  chat: OpenChat,
  message: OutboxRow,
  options: SendOptions,
): Promise<boolean> {
  if (!isOfComposer(options)) return false;
  if (isOutOfReach(chat)) return queueMessage(chat, message, true);
  chat.sendWaitsFor.set('chat');
  if (isNewChat(chat)) createAgain(chat);
  else if (chat.historyQuery.get().error && !chat.historyQuery.get().isFetching) void rereadHistory(chat);
  return false;
}

/** Guests read, or write messages without apps. */
function mayWriteHere(chat: OpenChat, { pendingApp }: OutboxRow): boolean {
  const role = chat.memberRole.get();
  if (role === 'member' && pendingApp) chat.surroundings.toast.info(t('chatMembers.notHere'));
  return role !== 'viewer' && !(role === 'member' && pendingApp);
}

/** There is something to send, and nothing forbids it. */
export const maySend = (chat: OpenChat, message: OutboxRow): boolean =>
  mayWriteHere(chat, message) &&
  (bodyText(message) !== '' || message.files.length > 0) &&
  !isProcessing(chat);

/** It can't go out now, or takes the place in the queue that it had before it was edited. */
export const waitsForItsTurn = (chat: OpenChat, options: SendOptions): boolean =>
  !options.continueReply && (isCutOff() || (isOfComposer(options) && editedMessage(chat) !== undefined));

/** Where a message goes is decided with all that belongs to it. In the queue, files wait for their upload. */
export const waitsForFiles = (chat: OpenChat, options: SendOptions): boolean =>
  isOfComposer(options) &&
  (waitsForItsTurn(chat, options) ? chat.arrivingFiles.get() > 0 : isUploading(chat));
