import type { OutboxRow } from '@/cache/outbox/outboxRow';
import type { Rows } from '@/chat/state/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';

type Waiting = readonly OutboxRow[];

/** They wait at the end of the transcript for the running reply, and not in the tray. */
const isAfterTurn = ({ afterTurn, status }: OutboxRow) =>
  afterTurn === true && (status === 'queued' || status === 'sending');

const shownIn = (rows: Rows, { id }: Pick<OutboxRow, 'id'>) =>
  rows.some((row) => row.role === 'user' && row.id === id);

/** Waiting messages above the composer. Those on their way show in the transcript already. */
export const outboxTrayRows = (
  items: Waiting,
  { rows, isLive, withdrawing }: { rows: Rows; isLive: boolean; withdrawing: ReadonlySet<string> },
): Waiting =>
  items.filter((item) => {
    if (withdrawing.has(item.id)) return false;
    if (item.status === 'failed' || item.status === 'editing') return true;
    if (isAfterTurn(item)) return false;
    // One that nothing is known of blocks the queue: once nothing runs, people have to see it.
    return !shownIn(rows, item) || (item.status === 'unconfirmed' && !isLive);
  });

/** Messages that go out after the running reply, in their order. */
export const afterTurnQueue = (items: Waiting, rows: Rows, withdrawing: ReadonlySet<string>): Waiting =>
  items.filter((item) => isAfterTurn(item) && !withdrawing.has(item.id) && !shownIn(rows, item));

/** Questions whose new reply did not come about: the old one shows until it does. */
export const unreplacedTurns = (items: Waiting, rows: Rows): Waiting =>
  items.filter(({ oldReply, ...item }) => {
    const isOld = ({ id, text }: ChatRow) =>
      id === oldReply?.id || (text !== undefined && text !== '' && text === oldReply?.text);
    return oldReply && !shownIn(rows, item) && !rows.some(isOld);
  });
