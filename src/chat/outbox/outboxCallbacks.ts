import type { OutboxRow } from '@/cache/outbox/outboxStore';
import type { OpenChat } from '@/chat/openChat';
import type { Sent } from '@/chat/sending/sent';
import { dropRows } from '@/chat/state/droppedRows';
import { draftsWritten } from '@/composer/drafts/composerDrafts';
import { t } from '@/i18n/translation';

/** What becomes of a sent message. They work on its stored copy, also after the screen has gone. */
export type OutboxCallbacks = {
  sent(): void;
  accepted(): void;
  rejected(): void;
  /** The connection is gone: it may have arrived. */
  uncertain(): void;
  missing(): void;
  isAccepted(): boolean;
};

type SentTurn = Pick<Sent, 'message' | 'conversationId' | 'outbox' | 'replyRowId'>;

export const reportQueueSaveFailed = ({ surroundings }: OpenChat) =>
  surroundings.toast.show(t('chat.queueSaveFailed'), 'error');

/** Sent again by itself later on, what was in doubt before it would come out of place, or a second time. */
const withoutAccepted = (rows: readonly OutboxRow[], id: string): readonly OutboxRow[] => {
  const place = rows.findIndex((row) => row.id === id);
  return rows.flatMap((row, at) => {
    if (at === place) return [];
    return at < place && row.status === 'unconfirmed' ? { ...row, overtaken: true } : row;
  });
};

/** A message leaves the outbox once the server has it, and only then. */
export function outboxCallbacks(
  chat: OpenChat,
  { message: { id }, conversationId, outbox, replyRowId }: SentTurn,
): OutboxCallbacks {
  let isSent = false;
  let verdict: 'accepted' | 'rejected' | null = null;
  const change = (step: (rows: readonly OutboxRow[]) => readonly OutboxRow[]) => {
    outbox.update(step).catch(() => reportQueueSaveFailed(chat));
  };
  const mark = (status: OutboxRow['status']) => {
    if (verdict) return;
    change((rows) => rows.map((row) => (row.id === id ? { ...row, status } : row)));
    // It waits above the composer from now on. What else runs in the chat may take long to end.
    if (status === 'failed') dropRows(conversationId, [id, replyRowId]);
  };
  return {
    sent() {
      isSent = true;
    },
    accepted() {
      if (verdict === 'accepted') return;
      verdict = 'accepted';
      // A draft that the device still holds is known by its message.
      void draftsWritten().then(() => change((rows) => withoutAccepted(rows, id)));
    },
    rejected() {
      mark('failed');
      verdict ??= 'rejected';
    },
    uncertain: () => mark(isSent ? 'unconfirmed' : 'failed'),
    missing: () => mark('failed'),
    isAccepted: () => verdict === 'accepted',
  };
}
