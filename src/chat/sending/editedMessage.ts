import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { changeDraft, clearDraft, hasDraft } from '@/chat/draft/draft';
import type { OpenChat } from '@/chat/openChat';
import { chatOutbox } from '@/chat/outbox/chatOutbox';
import { reportQueueSaveFailed } from '@/chat/outbox/outboxCallbacks';
import { isNewChat } from '@/chat/state/chatIdentity';

/** Returns the waiting message whose changed text is in the composer. */
export const editedMessage = (chat: OpenChat): OutboxRow | undefined =>
  chatOutbox(chat)
    .state.get()
    .items.find(({ id, status }) => id === chat.draft.get().edits && status === 'editing');

export const asEdited = (row: OutboxRow): OutboxRow =>
  row.status === 'editing' ? row : { ...row, status: 'editing', statusBeforeEdit: row.status };

const asBefore = ({ statusBeforeEdit = 'queued', ...row }: OutboxRow): OutboxRow => ({
  ...row,
  status: statusBeforeEdit,
});

/** Messages that are no longer edited in the composer wait again as they did before. */
export async function endAbandonedEdits(chat: OpenChat) {
  if (chat.draft.get().edits && !hasDraft(chat)) changeDraft(chat, { edits: null });
  const { edits } = chat.draft.get();
  const isAbandoned = ({ id, status }: OutboxRow) => status === 'editing' && id !== edits;
  try {
    await chatOutbox(chat).update((rows) =>
      rows.some(isAbandoned) ? rows.map((row) => (isAbandoned(row) ? asBefore(row) : row)) : rows,
    );
  } catch {
    reportQueueSaveFailed(chat);
  }
}

export function cancelEdit(chat: OpenChat) {
  clearDraft(chat);
  void endAbandonedEdits(chat);
}

/** An edit ends when its chat is left with an empty composer. Otherwise, all messages behind it would wait. */
export function endEditsOnLeaving(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const end = () => void endAbandonedEdits(chat);
  end();
  const stop = chat.screenFocused.subscribe(() => !chat.screenFocused.get() && end());
  return () => {
    stop();
    end();
  };
}
