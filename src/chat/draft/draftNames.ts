import type { OpenChat } from '@/chat/openChat';
import { isIncognito } from '@/chat/outbox/chatOutbox';
import { type ChatParameters, isNewChat, NEW_CHAT, tempRequested } from '@/chat/state/chatIdentity';
import { chatsShowing, shownChats } from '@/chat/state/shownChats';
import {
  type ComposerDraft,
  looseDraftName,
  looseTexts,
  NEW_CHAT_DRAFT,
  readStoredDraft,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { nextId } from '@/conversations/transcript/localIds';

/** Route parameters that fill the composer. */
const CONTENT_PARAMETERS = [
  'createPrefill',
  'outsideText',
  'sendText',
  'sharedFilesKey',
  'fileAskText',
  'improvePrefill',
  'improveAppId',
  'createMention',
  'createSkill',
  // Opens a bot's chat, which shows none of the user's unsent text.
  'botInbox',
] as const;

/** The account's main chat, and chats that open with a text or file, don't continue what the last new chat left. */
const continuesNewChatDraft = (parameters: ChatParameters) =>
  parameters.temp === '1' && !CONTENT_PARAMETERS.some((name) => parameters[name]);

/** For a new chat that has a draft of its own. */
const ownDraftName = ({ draftKey }: ChatParameters) => looseDraftName(draftKey || nextId('u'));

/** Returns the name of the draft that a new chat continues, also when its page was loaded again meanwhile. */
export function newChatDraftName(userId: string, conversationId: string, parameters: ChatParameters): string {
  const ownName = ownDraftName(parameters);
  const kept = readStoredDraft(userId, ownName);
  if (kept && (conversationId === NEW_CHAT || kept.writtenIn === conversationId)) return ownName;
  if (conversationId === NEW_CHAT) return continuesNewChatDraft(parameters) ? NEW_CHAT_DRAFT : ownName;
  // After Android has ended the app, the chat opens again without its draft key.
  const unfinished = looseTexts(userId).find(({ draft }) => draft.writtenIn === conversationId);
  return unfinished ? looseDraftName(unfinished.draftKey) : NEW_CHAT_DRAFT;
}

/** A chat created on this device counts as new until something is sent: an unused one is deleted again. */
export const countsAsNew = (chat: OpenChat): boolean =>
  isNewChat(chat) || (!isIncognito(chat) && (chat.isGone || (chat.createdHere.get() && !chat.chatUsed)));

/** The name of the draft in which a chat stores its text. */
export const draftName = (chat: OpenChat): string =>
  countsAsNew(chat) ? chat.newDraftName : chat.conversationId.get();

/** Unsent texts are stored under the id as an open chat writes it, which may contain capital letters. */
export const storedIdOf = (conversationId: string): string =>
  chatsShowing(conversationId)[0]?.conversationId.get() ?? conversationId;

/** When a chat is gone, its draft goes on under this name. */
export const draftNameOfGoneChat = (conversationId: string) => looseDraftName(conversationId.toLowerCase());

/** Returns the open chat whose composer holds a draft. */
export const chatHoldingDraft = (userId: string, name: string): OpenChat | undefined =>
  shownChats().findLast((chat) => chat.user.id === userId && !isIncognito(chat) && draftName(chat) === name);

/**
 * Returns where the draft of a chat is: `composer` is the open chat that shows it, and `stored` what the device
 * keeps. After the user has left the chat, another screen may have gone on with its draft.
 */
export function draftOf(chat: OpenChat, conversationId = chat.conversationId.get()) {
  const { user } = chat;
  const isCurrent = chat.conversationId.get() === conversationId;
  const isOwn = isCurrent && (chat.mounted || isIncognito(chat));
  // Until something is sent in a chat, its draft isn't named after the conversation.
  const usualName = isCurrent ? draftName(chat) : conversationId;
  const rescued = draftNameOfGoneChat(conversationId);
  const isRescued = !readStoredDraft(user.id, usualName) && readStoredDraft(user.id, rescued) !== null;
  const name = isRescued ? rescued : usualName;
  const stored: ComposerDraft = readStoredDraft(user.id, name) ?? emptyDraft();
  return { name, composer: isOwn ? chat : chatHoldingDraft(user.id, name), stored };
}

/** A new chat that was opened with a text shares it with the next new chat, unless that has another text. */
export function claimNewChatDraft(chat: OpenChat) {
  const names = [chat.newDraftName, NEW_CHAT_DRAFT];
  const isFree = names.every((name) => !readStoredDraft(chat.user.id, name));
  if (isNewChat(chat) && isFree && !chatHoldingDraft(chat.user.id, NEW_CHAT_DRAFT))
    chat.newDraftName = NEW_CHAT_DRAFT;
}

/** The next new chat starts without a text that was already sent. */
export function releaseNewChatDraft(chat: OpenChat) {
  if (chat.newDraftName === NEW_CHAT_DRAFT) chat.newDraftName = ownDraftName(chat.parameters.get());
}

/** Whether the text was sent before the server has created its chat, and isn't in the outbox yet. */
export const isSentBeforeCreation = (chat: OpenChat): boolean =>
  countsAsNew(chat) &&
  !chat.isGone &&
  tempRequested(chat) &&
  // A text that had to wait for its chat has had a draft of its own since then (`releaseNewChatDraft`).
  (chat.sendWaitsFor.get() === 'chat' || (chat.startingSend.get() && chat.newDraftName !== NEW_CHAT_DRAFT));
