import type { OpenChat } from '@/chat/openChat';
import type { Rows } from '@/chat/state/rowChanges';
import { stickyTimeFlags } from '@/conversations/chatTimes';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { memoize } from '@/lib/memoize';
import { displayItems } from './displayItems';

/** What can have a time above it: a message that went into a running reply belongs to that, as its pieces do. */
export function timedRows(items: Rows): ChatRow[] {
  const steered = new Set(
    items.flatMap(({ segmentOf, steers = [] }) =>
      segmentOf ? [] : steers.map(({ client_message_id }) => client_message_id),
    ),
  );
  const replies = new Set<string>();
  return items.filter(({ id, role, segmentOf = id, steerWaiting }) => {
    if (role === 'user') return !steerWaiting && !steered.has(id);
    if (replies.has(segmentOf)) return false;
    replies.add(segmentOf);
    return true;
  });
}

/** The rows with a time above them, those that have ever had one, and for which rows this holds. */
const separatorsOf = memoize((_: OpenChat) => ({
  key: '',
  ids: new Set<string>(),
  shown: new Set<string>(),
}));

/** The rows above which the time stands. A row that has shown its time once keeps it. */
export function timeSeparatorIds(chat: OpenChat): ReadonlySet<string> {
  const items = displayItems(chat, chat.chatRows.get());
  // Every row on screen asks with every piece of a reply: the answer changes only when rows come or go.
  const key = `${items.length} ${items[0]?.id} ${items.at(-1)?.id}`;
  const known = separatorsOf(chat);
  if (known.key === key) return known.ids;
  const rows = timedRows(items);
  const flags = stickyTimeFlags(rows, known.shown);
  const ids = new Set(rows.filter((_, place) => flags[place]).map(({ id }) => id));
  Object.assign(known, { key, ids });
  return ids;
}
