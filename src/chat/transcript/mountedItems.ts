import type { OpenChat } from '@/chat/openChat';
import { listedItems } from './listedItems';
import type { Rows } from './rowChanges';
import { chatWindowStart, TOP_MOUNTED_ROWS } from './rowWindow';

/** The newest rows of the transcript: those that the list holds. Asking again gives the same. */
export function mountedItems(chat: OpenChat): Rows {
  const items = listedItems(chat);
  const ids = items.map(({ id }) => id);
  const { start, olderCameIn, anchor } = chatWindowStart(ids, chat.windowAnchorRef, chat.windowRows.get());
  chat.windowAnchorRef = anchor;
  if (olderCameIn) chat.mountCapRef = TOP_MOUNTED_ROWS;
  return start ? items.slice(start) : items;
}
