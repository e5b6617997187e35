/*
 * Watches the rows of a chat and its history flag for as long as the returned function isn't
 * called, and hands the text of an edit over once its question is missing.
 */
import { returnToComposer } from '@/chat/draft/returnToComposer';
import { takeEdit } from '@/chat/draft/unsavedEdit';
import type { OpenChat } from '@/chat/openChat';
import { rowById } from '@/chat/state/rowChanges';
import { emptyDraft } from '@/composer/drafts/draft';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';

/** If an edited question no longer exists, its edited text moves to the composer. */
export function moveLostEditToComposer(chat: OpenChat): () => void {
  const moveIfLost = () => {
    const edit = chat.editTarget.get();
    const isHistoryLoaded = chat.historyTried.get() && chat.historyQuery.get().isSuccess;
    // Before the history has loaded, a missing row doesn't prove that the question is gone.
    if (!edit || !isHistoryLoaded || rowById(chat.chatRows.get(), edit.questionId)) return;
    void returnToComposer(chat, chat.conversationId.get(), { ...emptyDraft(), text: takeEdit(chat) });
  };
  return combineUnsubscribes(chat.chatRows.subscribe(moveIfLost), chat.historyTried.subscribe(moveIfLost));
}
