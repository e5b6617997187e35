import { changeDraft } from '@/chat/draft/draft';
import { takeEdit } from '@/chat/draft/unsavedEdit';
import type { OpenChat } from '@/chat/openChat';
import { rowById } from '@/chat/state/rowChanges';
import { emptyDraft, joinParts } from '@/composer/drafts/draft';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';

export function moveLostEditToComposer(chat: OpenChat): () => void {
  const look = () => {
    const edit = chat.editTarget.get();
    const isRead = chat.historyTried.get() && chat.historyQuery.get().isSuccess;
    if (!edit || !isRead || rowById(chat.chatRows.get(), edit.userId)) return;
    const text = takeEdit(chat);
    if (text) changeDraft(chat, joinParts(chat.draft.get(), { ...emptyDraft(), text }));
  };
  return combineUnsubscribes(chat.chatRows.subscribe(look), chat.historyTried.subscribe(look));
}
