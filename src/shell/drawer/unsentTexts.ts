import { useMemo } from 'react';
import { openOutbox, useUnsentMessages } from '@/cache/outbox/outboxStore';
import { deleteUnusedChat } from '@/chat/conversation/newConversation';
import { deleteDraft } from '@/chat/leaving/deleteUnsentTexts';
import { looseDraftName, useLooseTexts } from '@/composer/drafts/composerDrafts';
import { chatsDeletedHere } from '@/conversations/threads/goneChats';
import { threadIn } from '@/conversations/threads/threadIn';
import type { ThreadsPage } from '@/conversations/threads/threadRecords';
import { oneLine } from '@/lib/oneLine';

export type UnsentText = {
  /** The id of the message, which stays the same when it loses its chat. */
  readonly key: string;
  /** The id of its chat, or the draft key of the new chat that goes on with it. */
  readonly id: string;
  readonly isInChat: boolean;
  readonly text: string;
  readonly project: string;
};

/** Unsent texts whose chats aren't in the list: texts without a chat, and messages that the server refused. */
export function useUnsentTexts(userId: string, page: ThreadsPage | undefined): readonly UnsentText[] {
  const looseTexts = useLooseTexts(userId);
  const unsentMessages = useUnsentMessages(userId);
  const deletedChats = chatsDeletedHere.use();
  return useMemo(() => {
    // A message of a deleted chat leaves its outbox only once it is stored elsewhere.
    const movedMessageIds = new Set(looseTexts.map(({ draftKey }) => draftKey));
    const unlistedMessages = [...unsentMessages].filter(
      ([id, message]) => !threadIn(page, id) && !movedMessageIds.has(message.id) && !deletedChats.has(id),
    );
    return [
      ...looseTexts.map(({ draftKey, draft }) => ({
        key: draftKey,
        id: draftKey,
        isInChat: false,
        text: oneLine(draft.text),
        project: draft.row?.project ?? '',
      })),
      ...unlistedMessages.map(([id, message]) => ({
        key: message.id,
        id,
        isInChat: true,
        text: oneLine(message.text),
        project: '',
      })),
    ];
  }, [looseTexts, unsentMessages, deletedChats, page]);
}

/** Also deletes the chat if it has no other message. */
export async function deleteUnsent(userId: string, { key, id, isInChat }: UnsentText) {
  if (isInChat) {
    const remaining = await openOutbox(userId, id).update((rows) => rows.filter((row) => row.id !== key));
    return remaining.length ? undefined : deleteUnusedChat(id);
  }
  deleteDraft(userId, looseDraftName(id));
}
