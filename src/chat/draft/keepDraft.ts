import type { OpenChat } from '@/chat/openChat';
import { isIncognito } from '@/chat/outbox/chatOutbox';
import { type ChatParameters, isNewChat, NEW_CHAT } from '@/chat/state/chatIdentity';
import {
  forgetComposerDraft,
  holdsSomething,
  isKeptLast,
  type KeptDraft,
  keepComposerDraft,
  NEW_CHAT_DRAFT,
  readComposerDraft,
  readKeptDraft,
} from '@/composer/drafts/composerDrafts';
import { joinParts } from '@/composer/drafts/draft';
import { hasDraft, isOnlySuggested, ownParts } from './draft';
import { unsavedEdit } from './unsavedEdit';

/** They fill the composer themselves. */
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

/** A page that is loaded anew comes back to a chat that was new before: now it is one like others. */
function takeNewDraftOf(userId: string, conversationId: string): KeptDraft | null {
  const draft = readComposerDraft(userId, NEW_CHAT_DRAFT);
  if (draft?.writtenIn !== conversationId) return null;
  keepComposerDraft(userId, conversationId, { ...draft, writtenIn: null });
  forgetComposerDraft(userId, NEW_CHAT_DRAFT);
  return draft;
}

/** What was left unsent in the chat. A new one goes on with what was written in the last new one. */
export function draftAtOpening(
  userId: string,
  conversationId: string,
  parameters: ChatParameters,
): KeptDraft | null {
  if (conversationId !== NEW_CHAT) {
    const kept = readKeptDraft(userId, conversationId);
    if (kept?.editedId) return kept;
    return readComposerDraft(userId, conversationId) ?? takeNewDraftOf(userId, conversationId);
  }
  return startsEmpty(parameters) ? null : readComposerDraft(userId, NEW_CHAT_DRAFT);
}

/** What was written in the last new chat, for the next one, when this one begins with something else. */
export const draftSetAside = (userId: string, conversationId: string, parameters: ChatParameters) =>
  conversationId === NEW_CHAT && startsEmpty(parameters) ? readComposerDraft(userId, NEW_CHAT_DRAFT) : null;

/** A chat that was made here counts as new until something was sent in it: unused, it is deleted again. */
const goesOnInNewChat = (chat: OpenChat): boolean =>
  !isIncognito(chat) && (chat.isGone || (chat.createdHere.get() && !chat.chatUsed));

/** Before its chat counts as new: what was written in the last new one stands in front of its draft. */
export function setNewDraftAside(chat: OpenChat) {
  if (!goesOnInNewChat(chat)) chat.draftAside = readComposerDraft(chat.user.id, NEW_CHAT_DRAFT);
}

/** Under which it keeps what is unsent. */
export const draftKey = (chat: OpenChat) =>
  goesOnInNewChat(chat) ? NEW_CHAT_DRAFT : chat.conversationId.get();

/** What is written here now is what the next new chat goes on with. */
export const writesNewDraft = (chat: OpenChat): boolean =>
  !isIncognito(chat) && draftKey(chat) === NEW_CHAT_DRAFT;

/** Keeps what stands in the composer at every change, for the next visit or the next run of the app. */
export function keepDraft(chat: OpenChat): () => void {
  const { user, draft, halfAnswers, keptTake } = chat;
  let key = draftKey(chat);
  /** What this composer has kept last. Another one of the same chat may have kept its own since: that stays. */
  let kept: KeptDraft | null = null;

  const put = (next: KeptDraft | null) => {
    const aside = key === NEW_CHAT_DRAFT ? chat.draftAside : null;
    const isOurs = kept !== null && isKeptLast(user.id, key, kept);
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
    // The uploads of a new chat went into a conversation that may be gone by then.
    const isNew = key === NEW_CHAT_DRAFT;
    const picked = new Set(draft.get().files.map(({ uri }) => uri));
    const written = {
      ...draft.get(),
      answers: halfAnswers.get(),
      take: keptTake.get(),
      editedQuestion: unsavedEdit(chat),
      editedId: chat.editTarget.get()?.userId ?? null,
      uploads: isNew ? undefined : new Map([...chat.uploads.get()].filter(([uri]) => picked.has(uri))),
      writtenIn: isNew && !isNewChat(chat) ? chat.conversationId.get() : null,
    };
    // Nothing of an incognito chat reaches the device, or the next chat; nor do suggestions, which would pile up there.
    const isPassing = isIncognito(chat) || isOnlySuggested(chat);
    put(!isPassing && holdsSomething(written) ? written : null);
  };
  // What was left here goes out under a new id: another window may hold it, too.
  if (hasDraft(chat) || halfAnswers.get() || keptTake.get() || chat.editTarget.get()) keep();
  const { editTarget, createdHere, incognitoChosen, incognitoFlagged } = chat;
  const values = [draft, halfAnswers, keptTake, editTarget, createdHere, incognitoChosen, incognitoFlagged];
  const stops = values.map((value) => value.subscribe(keep));
  return () => {
    for (const stop of stops) stop();
    keep();
  };
}

/** Keeps what came into the composer after its chat was left, unless somebody writes on there by now. */
export function keepLateDraft(chat: OpenChat, textBefore: string) {
  const kept = readComposerDraft(chat.user.id, draftKey(chat));
  if ((kept?.text ?? '') === textBefore) keepDraft(chat)();
}
