import { returnToComposer } from '@/chat/draft/returnToComposer';
import { takeEdit } from '@/chat/draft/unsavedEdit';
import type { OpenChat } from '@/chat/openChat';
import { rowById } from '@/chat/state/rowChanges';
import { emptyDraft } from '@/composer/drafts/draft';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';

export function moveLostEditToComposer(chat: OpenChat): () => void {
  const look = () => {
    const edit = chat.editTarget.get();
    const isRead = chat.historyTried.get() && chat.historyQuery.get().isSuccess;
    if (!edit || !isRead || rowById(chat.chatRows.get(), edit.questionId)) return;
    void returnToComposer(chat, chat.conversationId.get(), { ...emptyDraft(), text: takeEdit(chat) });
  };
  return combineUnsubscribes(chat.chatRows.subscribe(look), chat.historyTried.subscribe(look));
}
