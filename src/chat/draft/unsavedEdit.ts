import type { OpenChat } from '@/chat/openChat';
import type { ComposerDraft } from '@/composer/drafts/composerDrafts';

export type EditTarget = {
  userId: string;
  replyId: string;
  text: string;
  /** The current text of the editor, which may be unmounted while scrolling. */
  typed?: string;
  error?: string;
};

export const unfinishedEditIn = (kept: ComposerDraft | null): EditTarget | null =>
  kept?.editedQuestionId && kept.editedQuestion
    ? { userId: kept.editedQuestionId, replyId: '', text: '', typed: kept.editedQuestion }
    : null;

/** Returns an empty string if nothing has changed. */
export function unsavedEdit({ editTarget }: OpenChat): string {
  const edit = editTarget.get();
  const text = (edit?.typed ?? edit?.text ?? '').trim();
  return edit?.error !== undefined || text !== edit?.text.trim() ? text : '';
}

export function takeEdit(chat: OpenChat): string {
  const text = unsavedEdit(chat);
  chat.editTarget.set(null);
  return text;
}
