import type { OpenChat } from '@/chat/openChat';
import { perChat } from '@/chat/state/perChat';
import type { Rows } from '@/chat/state/rowChanges';
import { stickyTimeFlags } from '@/conversations/timeFlags';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { displayItems } from './displayItems';

/** Rows that can have a time above them: no messages added to a reply, and only the first part of a split one. */
export function timedRows(items: Rows): ChatRow[] {
  const steered = new Set(
    items.flatMap(({ steers = [] }) => steers.map(({ client_message_id }) => client_message_id)),
  );
  const replies = new Set<string>();
  return items.filter(({ id, role, segmentOf = id, steerWaiting }) => {
    if (role === 'user') return !steerWaiting && !steered.has(id);
    if (replies.has(segmentOf)) return false;
    replies.add(segmentOf);
    return true;
  });
}

/** `ids` are the rows that have a separator now, and `everShown` all that ever had one. */
const separatorsOf = perChat(() => ({
  key: '',
  ids: new Set<string>(),
  everShown: new Set<string>(),
}));

/** The rows above which the time is shown. */
export function timeSeparatorIds(chat: OpenChat): ReadonlySet<string> {
  const items = displayItems(chat, chat.chatRows.get());
  // Called by every row with every bit of streamed text, but the result changes only when rows are added or
  // removed.
  const key = `${items.length} ${items[0]?.id} ${items.at(-1)?.id}`;
  const cached = separatorsOf(chat);
  if (cached.key === key) return cached.ids;
  const rows = timedRows(items);
  const flags = stickyTimeFlags(rows, cached.everShown);
  const ids = new Set(rows.filter((_, index) => flags[index]).map(({ id }) => id));
  Object.assign(cached, { key, ids });
  return ids;
}
