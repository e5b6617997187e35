import type { OutboxRow } from '@/cache/outbox/outboxStore';
import type { OpenChat } from '@/chat/openChat';
import type { SentMessage } from '@/chat/sending/sentMessage';
import { dropRows } from '@/chat/state/droppedRows';
import { draftsWritten } from '@/composer/drafts/composerDrafts';
import { t } from '@/i18n/translation';

export type OutboxCallbacks = {
  /** The request is on its way: from now on, the server may have the message. */
  sent(): void;
  accepted(): void;
  rejected(): void;
  /** The request has ended, perhaps without an answer. */
  uncertain(): void;
  /** The server doesn't have the message. */
  missing(): void;
  isAccepted(): boolean;
};

type SentTurn = Pick<SentMessage, 'message' | 'conversationId' | 'outbox' | 'replyRowId'>;

export const reportQueueSaveFailed = ({ surroundings }: OpenChat) =>
  surroundings.toast.show(t('chat.queueSaveFailed'), 'error');

/**
 * Removes an accepted message. Unconfirmed messages before it can't be sent again automatically, because they
 * would be out of order or doubled.
 */
const withoutAccepted = (rows: readonly OutboxRow[], id: string): readonly OutboxRow[] => {
  const acceptedIndex = rows.findIndex((row) => row.id === id);
  return rows.flatMap((row, index) => {
    if (index === acceptedIndex) return [];
    return index < acceptedIndex && row.status === 'unconfirmed' ? { ...row, overtaken: true } : row;
  });
};

/** Keeps the stored copy of a message up to date while the message is being sent. */
export function outboxCallbacks(
  chat: OpenChat,
  { message: { id }, conversationId, outbox, replyRowId }: SentTurn,
): OutboxCallbacks {
  let isSent = false;
  let verdict: 'accepted' | 'rejected' | null = null;
  const updateOutbox = (update: (rows: readonly OutboxRow[]) => readonly OutboxRow[]) => {
    outbox.update(update).catch(() => reportQueueSaveFailed(chat));
  };
  const setStatus = (status: OutboxRow['status']) => {
    if (verdict) return;
    updateOutbox((rows) => rows.map((row) => (row.id === id ? { ...row, status } : row)));
    if (status === 'failed') dropRows(conversationId, [id, replyRowId]);
  };
  return {
    sent() {
      isSent = true;
    },
    accepted() {
      if (verdict === 'accepted') return;
      verdict = 'accepted';
      // A draft on disk may still contain the message, so the drafts are written first.
      void draftsWritten().then(() => updateOutbox((rows) => withoutAccepted(rows, id)));
    },
    rejected() {
      setStatus('failed');
      verdict ??= 'rejected';
    },
    uncertain: () => setStatus(isSent ? 'unconfirmed' : 'failed'),
    missing: () => setStatus('failed'),
    isAccepted: () => verdict === 'accepted',
  };
}
