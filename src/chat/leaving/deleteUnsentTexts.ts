import { session } from '@/api/session/session';
import { openOutbox } from '@/cache/outbox/outboxStore';
import { setHalfAnswers } from '@/chat/draft/draft';
import { chatHoldingDraft, storedIdOf } from '@/chat/draft/draftNames';
import { forgetComposerDraft, readStoredDraft } from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { removeRecordings } from '@/composer/drafts/keptTakes';

/** Deletes a draft with its recording, also from the chat that has it open. */
export function deleteDraft(userId: string, name: string) {
  const chat = chatHoldingDraft(userId, name);
  removeRecordings(chat ? chat.keptTake.get() : readStoredDraft(userId, name)?.take);
  if (chat) {
    chat.draft.set(emptyDraft());
    setHalfAnswers(chat, null);
    chat.editTarget.set(null);
    chat.keptTake.set(null);
  }
  forgetComposerDraft(userId, name);
}

/** For a chat that the user has deleted. Texts of a chat that somebody else deletes are kept (`goneChat.ts`). */
export async function deleteUnsentTexts(conversationId: string) {
  const userId = session.getUserId();
  if (!userId) return;
  const storedId = storedIdOf(conversationId);
  deleteDraft(userId, storedId);
  await openOutbox(userId, storedId).update((rows) => (rows.length ? [] : rows));
}
