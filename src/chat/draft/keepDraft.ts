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
  chatWriting,
  claimNewChatDraft,
  countsAsNew,
  draftName,
  goesOut,
  releaseNewChatDraft,
} from './draftNames';
import { unsavedEdit } from './unsavedEdit';

export function draftAtOpening(
  userId: string,
  conversationId: string,
  newDraft: string,
): ComposerDraft | null {
  const begun = readComposerDraft(userId, newDraft);
  if (conversationId === NEW_CHAT || begun?.writtenIn === conversationId) return begun;
  const kept = readStoredDraft(userId, conversationId);
  return kept?.editedQuestionId ? kept : readComposerDraft(userId, conversationId);
}

function contentOf(chat: OpenChat): ComposerDraft | null {
  // Neither drafts of incognito chats nor untouched suggestions are stored: suggestions would pile up in the
  // next new chat.
  if (isIncognito(chat) || isOnlySuggested(chat)) return null;
  const isNew = countsAsNew(chat);
  const draft = chat.draft.get();
  const picked = new Set(draft.files.map(({ uri }) => uri));
  const hasRow = isNew && (goesOut(chat) || !chat.mounted);
  const content = {
    ...draft,
    answers: chat.halfAnswers.get(),
    take: chat.keptTake.get(),
    editedQuestion: unsavedEdit(chat),
    editedQuestionId: chat.editTarget.get()?.userId ?? null,
    // The uploads of a new chat aren't stored: its conversation may be deleted before the draft is used again.
    uploads: isNew ? undefined : new Map([...chat.uploads.get()].filter(([uri]) => picked.has(uri))),
    writtenIn: isNew && !isNewChat(chat) ? chat.conversationId.get() : null,
    row: hasRow ? { project: chat.parameters.get().project ?? '', goesOut: goesOut(chat) } : null,
  };
  return hasContent(content) ? content : null;
}

export function keepDraft(chat: OpenChat): () => void {
  const { user, draft, halfAnswers, keptTake, editTarget } = chat;
  claimNewChatDraft(chat);
  let name = draftName(chat);
  /**
   * The draft that this composer stored last. If another screen of the same chat has stored a newer one, that
   * isn't deleted.
   */
  let kept: ComposerDraft | null = null;

  const put = (next: ComposerDraft | null) => {
    const isOurs = kept !== null && isLatestDraft(user.id, name, kept);
    kept = next;
    if (next) keepComposerDraft(user.id, name, next);
    else if (isOurs) forgetComposerDraft(user.id, name);
  };
  const keep = () => {
    if (goesOut(chat)) releaseNewChatDraft(chat);
    const next = draftName(chat);
    if (next !== name) put(null);
    name = next;
    put(contentOf(chat));
  };
  // The restored draft has a new id, which has to be stored.
  if (hasDraft(chat) || halfAnswers.get() || keptTake.get() || editTarget.get()) keep();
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
  const stops = values.map((value) => value.subscribe(keep));
  return () => {
    for (const stop of stops) stop();
    // Another screen may already have gone on with the draft.
    const writing = chatWriting(user.id, draftName(chat));
    if (!writing || writing === chat) keep();
  };
}
