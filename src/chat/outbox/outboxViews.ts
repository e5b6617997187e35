import type { OutboxRow } from '@/cache/outbox/outboxRow';
import type { Rows } from '@/chat/state/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';

type OutboxRows = readonly OutboxRow[];

/** Messages that wait for the end of the running reply are shown in the transcript, not in the tray. */
export const isAfterTurn = ({ afterTurn, status }: OutboxRow) =>
  afterTurn === true && (status === 'queued' || status === 'sending');

const isInTranscript = (rows: Rows, { id }: Pick<OutboxRow, 'id'>) =>
  rows.some((row) => row.role === 'user' && row.id === id);

/** The messages in the tray above the composer. The transcript shows those that are being sent. */
export const outboxTrayRows = (
  items: OutboxRows,
  { rows, isLive, withdrawing }: { rows: Rows; isLive: boolean; withdrawing: ReadonlySet<string> },
): OutboxRows =>
  items.filter((item) => {
    if (withdrawing.has(item.id)) return false;
    if (item.status === 'failed' || item.status === 'editing') return true;
    if (isAfterTurn(item)) return false;
    // An unconfirmed message blocks the queue, so it has to be visible when no reply is running.
    return !isInTranscript(rows, item) || (item.status === 'unconfirmed' && !isLive);
  });

export const afterTurnQueue = (items: OutboxRows, rows: Rows, withdrawing: ReadonlySet<string>): OutboxRows =>
  items.filter((item) => isAfterTurn(item) && !withdrawing.has(item.id) && !isInTranscript(rows, item));

/** Questions that were sent again for a new reply, which never came. Their old replies stay on screen. */
export const unreplacedTurns = (items: OutboxRows, rows: Rows): OutboxRows =>
  items.filter(({ oldReply, ...item }) => {
    const isOldReply = ({ id, text }: ChatRow) =>
      id === oldReply?.id || (text !== undefined && text !== '' && text === oldReply?.text);
    return oldReply && !isInTranscript(rows, item) && !rows.some(isOldReply);
  });
