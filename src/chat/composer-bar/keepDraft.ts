import type { OpenChat } from '@/chat/openChat';
import { type ChatParameters, isNewChat, NEW_CHAT } from '@/chat/opening/chatIdentity';
import { unsavedEdit } from '@/chat/reply/unsavedEdit';
import { isIncognito } from '@/chat/sending/queue/chatOutbox';
import {
  forgetComposerDraft,
  type KeptDraft,
  keepComposerDraft,
  NEW_CHAT_DRAFT,
  readComposerDraft,
} from '@/composer/drafts/composerDrafts';
import { hasDraft } from './draft';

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
    return readComposerDraft(userId, conversationId) ?? takeNewDraftOf(userId, conversationId);
  }
  const startsEmpty = parameters.temp !== '1' || HAND_INS.some((name) => parameters[name]);
  return startsEmpty ? null : readComposerDraft(userId, NEW_CHAT_DRAFT);
}

/** A chat that was made here counts as new until something was sent in it: unused, it is deleted again. */
const draftKey = (chat: OpenChat) =>
  chat.createdHere.get() && !chat.chatUsed ? NEW_CHAT_DRAFT : chat.conversationId.get();

/** Keeps what stands in the composer at every change, for the next visit or the next run of the app. */
export function keepDraft(chat: OpenChat): () => void {
  const { user, draft, halfAnswers } = chat;
  let key = draftKey(chat);
  const keep = () => {
    const next = draftKey(chat);
    if (next !== key) forgetComposerDraft(user.id, key);
    key = next;
    // Nothing of an incognito chat reaches the device, or the next chat.
    if (isIncognito(chat)) return forgetComposerDraft(user.id, key);
    // The uploads of a new chat went into a conversation that may be gone by then.
    const isNew = key === NEW_CHAT_DRAFT;
    const picked = new Set(draft.get().files.map(({ uri }) => uri));
    keepComposerDraft(user.id, key, {
      ...draft.get(),
      answers: halfAnswers.get(),
      editedQuestion: unsavedEdit(chat),
      uploads: isNew ? undefined : new Map([...chat.uploads.get()].filter(([uri]) => picked.has(uri))),
      writtenIn: isNew && !isNewChat(chat) ? chat.conversationId.get() : null,
    });
  };
  // What was left here goes out under a new id: another window may hold it, too.
  if (hasDraft(chat)) keep();
  const values = [draft, halfAnswers, chat.editTarget, chat.incognitoChosen, chat.incognitoFlagged];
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
