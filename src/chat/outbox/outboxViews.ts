import type { OutboxRow } from '@/cache/outbox/outboxRow';
import type { Rows } from '@/chat/state/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';

type Waiting = readonly OutboxRow[];

/** Messages that wait for the end of the running reply are shown in the transcript, not in the tray. */
const isAfterTurn = ({ afterTurn, status }: OutboxRow) =>
  afterTurn === true && (status === 'queued' || status === 'sending');

const shownIn = (rows: Rows, { id }: Pick<OutboxRow, 'id'>) =>
  rows.some((row) => row.role === 'user' && row.id === id);

/** The messages in the tray above the composer. The transcript shows those that are being sent. */
export const outboxTrayRows = (
  items: Waiting,
  { rows, isLive, withdrawing }: { rows: Rows; isLive: boolean; withdrawing: ReadonlySet<string> },
): Waiting =>
  items.filter((item) => {
    if (withdrawing.has(item.id)) return false;
    if (item.status === 'failed' || item.status === 'editing') return true;
    if (isAfterTurn(item)) return false;
    // An unconfirmed message blocks the queue, so it has to be visible when no reply is running.
    return !shownIn(rows, item) || (item.status === 'unconfirmed' && !isLive);
  });

export const afterTurnQueue = (items: Waiting, rows: Rows, withdrawing: ReadonlySet<string>): Waiting =>
  items.filter((item) => isAfterTurn(item) && !withdrawing.has(item.id) && !shownIn(rows, item));

/** Questions that were sent again for a new reply, which never came. Their old replies stay on screen. */
export const unreplacedTurns = (items: Waiting, rows: Rows): Waiting =>
  items.filter(({ oldReply, ...item }) => {
    const isOld = ({ id, text }: ChatRow) =>
      id === oldReply?.id || (text !== undefined && text !== '' && text === oldReply?.text);
    return oldReply && !shownIn(rows, item) && !rows.some(isOld);
  });
