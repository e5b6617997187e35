import type { OpenChat } from '@/chat/openChat';
import { isIncognito } from '@/chat/outbox/chatOutbox';
import { type ChatParameters, isNewChat, NEW_CHAT, tempRequested } from '@/chat/state/chatIdentity';
import {
  draftedConversations,
  firstMessageDraft,
  forgetComposerDraft,
  holdsSomething,
  isFirstMessageDraft,
  isLatestDraft,
  isSharedDraft,
  type KeptDraft,
  keepComposerDraft,
  NEW_CHAT_DRAFT,
  readComposerDraft,
  readKeptDraft,
} from '@/composer/drafts/composerDrafts';
import { joinParts } from '@/composer/drafts/draft';
import type { NewDraft } from './composerState';
import { hasDraft, isOnlySuggested, ownParts } from './draft';
import { unsavedEdit } from './unsavedEdit';

/** Route parameters that fill the composer. */
const HAND_INS = [
  'createPrefill',
  'outsideText',
  'sendText',
  'sharedFilesKey',
  'fileAskText',
  'improvePrefill',
  'improveAppId',
  'createMention',
  'createSkill',
  'botInbox',
] as const;

const startsEmpty = (parameters: ChatParameters) =>
  parameters.temp !== '1' || HAND_INS.some((name) => parameters[name]);

/**
 * Returns the name of the draft that a new chat continues: that of the last new chat, or else the oldest
 * shared content.
 */
function newDraftToGoOn(userId: string, conversationId: string): string {
  const names = [NEW_CHAT_DRAFT, ...draftedConversations(userId).filter(isSharedDraft).sort()];
  const goesOn = (draft: KeptDraft | null) =>
    conversationId === NEW_CHAT ? draft !== null : draft?.writtenIn === conversationId;
  return names.find((name) => goesOn(readKeptDraft(userId, name))) ?? NEW_CHAT_DRAFT;
}

/** Returns a message sent from this new chat that still waits for its conversation to be created. */
function questionOf(userId: string, conversationId: string, { draftKey: key }: ChatParameters) {
  const question =
    conversationId === NEW_CHAT && key ? readComposerDraft(userId, firstMessageDraft(key)) : null;
  return question?.asked ? question : null;
}

/** Chooses the stored draft that a new chat continues. Content shared from other apps has a draft of its own. */
export function newDraftAt(userId: string, conversationId: string, parameters: ChatParameters): NewDraft {
  const { draftKey: key = '' } = parameters;
  if (questionOf(userId, conversationId, parameters))
    return { name: NEW_CHAT_DRAFT, aside: readComposerDraft(userId, NEW_CHAT_DRAFT) };
  if (conversationId === NEW_CHAT && isSharedDraft(key)) return { name: key, aside: null };
  if (conversationId === NEW_CHAT && startsEmpty(parameters))
    return { name: NEW_CHAT_DRAFT, aside: readComposerDraft(userId, NEW_CHAT_DRAFT) };
  return { name: newDraftToGoOn(userId, conversationId), aside: null };
}

/** After a reload, a new chat opens as an ordinary one, and takes over the draft written while it was new. */
function takeNewDraftOf(userId: string, conversationId: string, name: string): KeptDraft | null {
  const draft = readComposerDraft(userId, name);
  if (draft?.writtenIn !== conversationId) return null;
  keepComposerDraft(userId, conversationId, { ...draft, writtenIn: null });
  forgetComposerDraft(userId, name);
  return draft;
}

export function draftAtOpening(
  userId: string,
  conversationId: string,
  parameters: ChatParameters,
  { name }: NewDraft,
): KeptDraft | null {
  if (conversationId !== NEW_CHAT) {
    const kept = readKeptDraft(userId, conversationId);
    if (kept?.editedId) return kept;
    return readComposerDraft(userId, conversationId) ?? takeNewDraftOf(userId, conversationId, name);
  }
  const question = questionOf(userId, conversationId, parameters);
  return question ?? (startsEmpty(parameters) ? null : readComposerDraft(userId, name));
}

/** A chat created on this device counts as new until something is sent: an unused one is deleted again. */
const goesOnInNewChat = (chat: OpenChat): boolean =>
  isNewChat(chat) || (!isIncognito(chat) && (chat.isGone || (chat.createdHere.get() && !chat.chatUsed)));

/**
 * Called when a chat is about to count as new again. Keeps the draft of the last new chat, whose text is put
 * above this chat's.
 */
export function setNewDraftAside(chat: OpenChat) {
  if (goesOnInNewChat(chat)) return;
  if (isSharedDraft(chat.newDraft.name) && !chat.chatUsed) return;
  chat.newDraft = { name: NEW_CHAT_DRAFT, aside: readComposerDraft(chat.user.id, NEW_CHAT_DRAFT) };
}

const isAsked = (chat: OpenChat): boolean =>
  chat.sendWaitsFor.get() === 'chat' && tempRequested(chat) && Boolean(chat.parameters.get().draftKey);

export function draftKey(chat: OpenChat): string {
  if (!goesOnInNewChat(chat)) return chat.conversationId.get();
  return isAsked(chat) ? firstMessageDraft(chat.parameters.get().draftKey ?? '') : chat.newDraft.name;
}

export const writesNewDraft = (chat: OpenChat): boolean =>
  !isIncognito(chat) && draftKey(chat) === NEW_CHAT_DRAFT;

export function keepDraft(chat: OpenChat): () => void {
  const { user, draft, halfAnswers, keptTake } = chat;
  let key = draftKey(chat);
  /**
   * The draft that this composer stored last. If another screen of the same chat has stored a newer one, that
   * isn't deleted.
   */
  let kept: KeptDraft | null = null;

  const put = (next: KeptDraft | null) => {
    const aside = key === NEW_CHAT_DRAFT ? chat.newDraft.aside : null;
    const isOurs = kept !== null && isLatestDraft(user.id, key, kept);
    kept =
      next && aside ? { ...next, ...joinParts(aside, ownParts(chat)), take: next.take ?? aside.take } : next;
    if (kept) keepComposerDraft(user.id, key, kept);
    else if (isOurs && aside) keepComposerDraft(user.id, key, aside);
    else if (isOurs) forgetComposerDraft(user.id, key);
  };
  const keep = () => {
    const next = draftKey(chat);
    if (next !== key) put(null);
    key = next;
    // The uploads of a new chat aren't stored: its conversation may be deleted before the draft is used
    // again.
    const isNew = goesOnInNewChat(chat);
    const picked = new Set(draft.get().files.map(({ uri }) => uri));
    const written = {
      ...draft.get(),
      answers: halfAnswers.get(),
      take: keptTake.get(),
      editedQuestion: unsavedEdit(chat),
      editedId: chat.editTarget.get()?.userId ?? null,
      uploads: isNew ? undefined : new Map([...chat.uploads.get()].filter(([uri]) => picked.has(uri))),
      writtenIn: isNew && !isNewChat(chat) ? chat.conversationId.get() : null,
      asked: isFirstMessageDraft(key) ? { project: chat.parameters.get().project ?? '' } : null,
    };
    // Neither drafts of incognito chats nor untouched suggestions are stored: suggestions would pile up in
    // the next new chat.
    const isPassing = isIncognito(chat) || isOnlySuggested(chat);
    put(!isPassing && holdsSomething(written) ? written : null);
  };
  // The restored draft has a new id, which has to be stored.
  if (hasDraft(chat) || halfAnswers.get() || keptTake.get() || chat.editTarget.get()) keep();
  const { editTarget, createdHere, incognitoChosen, incognitoFlagged, sendWaitsFor } = chat;
  const values = [
    draft,
    halfAnswers,
    keptTake,
    editTarget,
    createdHere,
    incognitoChosen,
    incognitoFlagged,
    sendWaitsFor,
  ];
  const stops = values.map((value) => value.subscribe(keep));
  return () => {
    for (const stop of stops) stop();
    keep();
  };
}

export function keepLateDraft(chat: OpenChat, textBefore: string) {
  const kept = readComposerDraft(chat.user.id, draftKey(chat));
  if ((kept?.text ?? '') === textBefore) keepDraft(chat)();
}
