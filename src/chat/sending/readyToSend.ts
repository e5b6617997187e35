import { isCutOff } from '@/api/connection/connectionStatus';
import { isTemporaryFailure } from '@/api/request/apiError';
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
 * The conversation exists, its messages and its computer are known, and its history isn't being erased, which would
 * delete a new message, too.
 */
export const readyToSend = (chat: OpenChat) =>
  !isNewChat(chat) &&
  chat.runPlaceKnown.get() &&
  !chat.clearingChat.get() &&
  (chat.createdHere.get() || chat.historyQuery.get().isSuccess);

/** The chat can't be loaded: messages wait in its queue. */
export const isOutOfReach = (chat: OpenChat) =>
  !isNewChat(chat) &&
  chat.runPlaceKnown.get() &&
  (isCutOff() || isTemporaryFailure(chat.historyQuery.get().error));

/**
 * Waits until the chat can take the message. If the chat can't be loaded, the message waits in its queue, else in the
 * composer. Messages from elsewhere are refused.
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

/** Viewers can't write, and guests can't send apps. */
function mayWriteHere(chat: OpenChat, { pendingApp }: OutboxRow): boolean {
  const role = chat.memberRole.get();
  if (role === 'member' && pendingApp) chat.surroundings.toast.info(t('chatMembers.notHere'));
  return role !== 'viewer' && !(role === 'member' && pendingApp);
}

/** The message isn't empty, and the user may send it. */
export const maySend = (chat: OpenChat, message: OutboxRow): boolean =>
  mayWriteHere(chat, message) &&
  (bodyText(message) !== '' || message.files.length > 0) &&
  !isProcessing(chat);

/** The message can't be sent now, or returns to its old place in the queue after an edit. */
export const waitsForItsTurn = (chat: OpenChat, options: SendOptions): boolean =>
  !options.continueReply && (isCutOff() || (isOfComposer(options) && editedMessage(chat) !== undefined));

/** Whether the send waits for files. Queued messages need only the local copy, others the finished upload. */
export const waitsForFiles = (chat: OpenChat, options: SendOptions): boolean =>
  isOfComposer(options) &&
  (waitsForItsTurn(chat, options) ? chat.arrivingFiles.get() > 0 : isUploading(chat));
