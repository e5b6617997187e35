import type { OpenChat } from '@/chat/openChat';
import type { ComposerDraft } from '@/composer/drafts/composerDrafts';

/** An earlier question that the user edits in the transcript, to get a new reply. */
export type EditTarget = {
  questionId: string;
  replyId: string;
  originalText: string;
  /** The current text of the editor, which may be unmounted while scrolling. */
  editedText?: string;
  /** Why the edited text couldn't be sent. */
  error?: string;
};

/** The original text isn't stored, so the restored edit counts as changed. */
export const unfinishedEditIn = (kept: ComposerDraft | null): EditTarget | null =>
  kept?.editedQuestionId && kept.editedQuestion
    ? { questionId: kept.editedQuestionId, replyId: '', originalText: '', editedText: kept.editedQuestion }
    : null;

/** Returns the edited text; empty if nothing has changed. An unchanged text counts if it couldn't be sent. */
export function unsavedEdit({ editTarget }: OpenChat): string {
  const edit = editTarget.get();
  if (!edit) return '';
  const text = (edit.editedText ?? edit.originalText).trim();
  const isUnchanged = text === edit.originalText.trim();
  return isUnchanged && edit.error === undefined ? '' : text;
}

export function takeEdit(chat: OpenChat): string {
  const text = unsavedEdit(chat);
  chat.editTarget.set(null);
  return text;
}
