import type { OutboxRow } from '@/cache/outbox/outboxStore';
import type { OpenChat } from '@/chat/openChat';
import type { Rows } from '@/chat/transcript/rowChanges';
import { t } from '@/i18n/translation';
import { chatOutbox } from './chatOutbox';
import { reportQueueSaveFailed } from './outboxCallbacks';

/** What did not go through, or may not have; unless the transcript shows the message. */
export const outboxTrayRows = (items: readonly OutboxRow[], rows: Rows) =>
  items.filter(
    ({ id, status }) =>
      (status === 'failed' || status === 'unconfirmed') &&
      !rows.some((row) => row.role === 'user' && row.id === id),
  );

export const removeQueued = (chat: OpenChat, { id }: OutboxRow) =>
  chatOutbox(chat)
    .update((rows) => rows.filter((row) => row.id !== id))
    .catch(() => reportQueueSaveFailed(chat));

/** Puts a message that waits back into the composer, if that is free. */
export function editQueued(chat: OpenChat, message: OutboxRow) {
  if (chat.composerText.get().trim()) {
    return chat.surroundings.toast.info(t('chat.restoreQueuedDraftBusy'));
  }
  chat.composerText.set(message.text);
  chat.replyQuote.set(message.replyTo);
  chat.scenarioChip.set(message.scenario);
  chat.mentionChips.set(message.mentionChips);
  chat.skillChip.set(message.skill);
  void removeQueued(chat, message);
  chat.composerInputRef?.focus();
}
