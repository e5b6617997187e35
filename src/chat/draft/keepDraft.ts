import type { OpenChat } from '@/chat/openChat';
import { isIncognito } from '@/chat/outbox/chatOutbox';
import { isNewChat, NEW_CHAT } from '@/chat/state/chatIdentity';
import {
  type ComposerDraft,
  forgetComposerDraft,
  hasContent,
  isLatestDraft,
  keepComposerDraft,
  readComposerDraft,
  readStoredDraft,
} from '@/composer/drafts/composerDrafts';
import { hasDraft, isOnlySuggested } from './draft';
import {
  chatHoldingDraft,
  claimNewChatDraft,
  countsAsNew,
  draftName,
  isSentBeforeCreation,
  releaseNewChatDraft,
} from './draftNames';
import { unsavedEdit } from './unsavedEdit';

/** Returns the stored draft with which a chat opens. */
export function draftAtOpening(
  userId: string,
  conversationId: string,
  newDraftName: string,
): ComposerDraft | null {
  const newChatDraft = readComposerDraft(userId, newDraftName);
  if (conversationId === NEW_CHAT || newChatDraft?.writtenIn === conversationId) return newChatDraft;
  const stored = readStoredDraft(userId, conversationId);
  // The question that was being edited is still in this chat, so its editor opens again.
  return stored?.editedQuestionId ? stored : readComposerDraft(userId, conversationId);
}

/** Suggestions aren't stored: they would pile up in the next new chat. */
const isUntouchedSuggestion = (chat: OpenChat): boolean =>
  isOnlySuggested(chat) && !chat.keptTake.get() && !isSentBeforeCreation(chat);

function draftToStore(chat: OpenChat): ComposerDraft | null {
  if (isIncognito(chat) || isUntouchedSuggestion(chat)) return null;
  const isNew = countsAsNew(chat);
  const draft = chat.draft.get();
  const picked = new Set(draft.files.map(({ uri }) => uri));
  // While the chat is open, its unsent text needs no row in the drawer.
  const hasRow = isNew && (isSentBeforeCreation(chat) || !chat.mounted);
  const content = {
    ...draft,
    answers: chat.halfAnswers.get(),
    take: chat.keptTake.get(),
    editedQuestion: unsavedEdit(chat),
    editedQuestionId: chat.editTarget.get()?.questionId ?? null,
    // The uploads of a new chat aren't stored: its conversation may be deleted before the draft is used again.
    uploads: isNew ? undefined : new Map([...chat.uploads.get()].filter(([uri]) => picked.has(uri))),
    writtenIn: isNew && !isNewChat(chat) ? chat.conversationId.get() : null,
    row: hasRow
      ? { project: chat.parameters.get().project ?? '', goesOut: isSentBeforeCreation(chat) }
      : null,
  };
  return hasContent(content) ? content : null;
}

/** Stores what the user is writing on each change, under the name that the draft has at that moment. */
export function keepDraft(chat: OpenChat): () => void {
  const { user, draft, halfAnswers, keptTake, editTarget } = chat;
  claimNewChatDraft(chat);
  let name = draftName(chat);
  /**
   * The draft that this composer stored last. If another screen of the same chat has stored a newer one, that
   * isn't deleted.
   */
  let lastStored: ComposerDraft | null = null;

  const storeDraft = (next: ComposerDraft | null) => {
    const isLatest = lastStored !== null && isLatestDraft(user.id, name, lastStored);
    lastStored = next;
    if (next) keepComposerDraft(user.id, name, next);
    else if (isLatest) forgetComposerDraft(user.id, name);
  };
  const saveDraft = () => {
    if (isSentBeforeCreation(chat)) releaseNewChatDraft(chat);
    const newName = draftName(chat);
    if (newName !== name) storeDraft(null);
    name = newName;
    storeDraft(draftToStore(chat));
  };
  // The restored draft has a new id, which has to be stored.
  if (hasDraft(chat) || halfAnswers.get() || keptTake.get() || editTarget.get()) saveDraft();
  const { createdHere, incognitoChosen, incognitoFlagged, sendWaitsFor, startingSend } = chat;
  const values = [
    draft,
    halfAnswers,
    keptTake,
    editTarget,
    createdHere,
    incognitoChosen,
    incognitoFlagged,
    sendWaitsFor,
    startingSend,
  ];
  const stops = values.map((value) => value.subscribe(saveDraft));
  return () => {
    for (const stop of stops) stop();
    // Another screen may already have gone on with the draft.
    const holder = chatHoldingDraft(user.id, draftName(chat));
    if (!holder || holder === chat) saveDraft();
  };
}
