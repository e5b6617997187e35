import { isCutOff } from '@/api/connection/connectionStatus';
import { isTemporaryFailure } from '@/api/request/apiError';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { retryCreation } from '@/chat/conversation/newConversation';
import { isUploading } from '@/chat/draft/stagedUploads';
import { rereadHistory } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { isProcessing } from '@/chat/state/processingFiles';
import { t } from '@/i18n/translation';
import { editedMessage } from './editedMessage';
import { bodyText, type SendOptions, sendsDraft } from './messageParts';
import { queueMessage } from './queueMessage';

/**
 * False while the conversation, its messages or its computer aren't known, and while its history is being
 * erased, which would erase a new message, too.
 */
export const readyToSend = (chat: OpenChat) =>
  !isNewChat(chat) &&
  chat.runPlaceKnown.get() &&
  !chat.clearingChat.get() &&
  (chat.createdHere.get() || chat.historyQuery.get().isSuccess);

/** True if the chat can't be loaded because of the connection: messages then wait in the queue. */
export const isOutOfReach = (chat: OpenChat) =>
  !isNewChat(chat) &&
  chat.runPlaceKnown.get() &&
  (isCutOff() || isTemporaryFailure(chat.historyQuery.get().error));

/**
 * Called when the chat can't take a message yet. A draft waits in the composer, or in the queue if the chat
 * can't be loaded. Other messages are refused.
 */
export async function waitUntilReady(
  chat: OpenChat,
  message: OutboxRow,
  options: SendOptions,
): Promise<boolean> {
  if (!sendsDraft(options)) return false;
  if (isOutOfReach(chat)) return queueMessage(chat, message, { fromComposer: true });
  chat.sendWaitsFor.set('chat');
  if (isNewChat(chat)) retryCreation(chat);
  else if (chat.historyQuery.get().error && !chat.historyQuery.get().isFetching) void rereadHistory(chat);
  return false;
}

function mayWriteHere(chat: OpenChat, { pendingApp }: OutboxRow): boolean {
  const role = chat.memberRole.get();
  if (role === 'viewer') return false;
  const isAppRefused = role === 'member' && Boolean(pendingApp);
  if (isAppRefused) chat.surroundings.toast.info(t('chatMembers.notHere'));
  return !isAppRefused;
}

export const maySend = (chat: OpenChat, message: OutboxRow): boolean =>
  mayWriteHere(chat, message) &&
  (bodyText(message) !== '' || message.files.length > 0) &&
  !isProcessing(chat);

/** True without a connection, or if an edited message returns to its place in the queue. */
export const belongsInQueue = (chat: OpenChat, options: SendOptions): boolean =>
  !options.continueReply && (isCutOff() || (sendsDraft(options) && editedMessage(chat) !== undefined));

/** A queued message needs only local copies of its files, others need finished uploads. */
export const waitsForFiles = (chat: OpenChat, options: SendOptions): boolean =>
  sendsDraft(options) && (belongsInQueue(chat, options) ? chat.arrivingFiles.get() > 0 : isUploading(chat));
