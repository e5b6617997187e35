import type { OpenChat } from '@/chat/openChat';
import type { Rows } from '@/chat/state/rowChanges';
import { memoize } from '@/lib/memoize';
import { listedItems } from './listedItems';
import { chatWindowStart, TOP_MOUNTED_ROWS } from './rowWindow';
import { placeVoiceRows, unsavedSpeech } from './voiceRows';

/** All that the transcript shows, with what is said in a call until the saved messages have it. */
export function listItems(chat: OpenChat): Rows {
  const spoken = unsavedSpeech(chat.voiceRows.get(), chat.chatRows.get());
  return placeVoiceRows(listedItems(chat), spoken);
}

const lastWindow = memoize((_: OpenChat) => ({ key: '', start: 0, anchor: [] as readonly string[] }));

/** The newest of them: those that the list holds. Asking again gives the same. */
export function mountedItems(chat: OpenChat): Rows {
  const items = listItems(chat);
  const count = chat.windowRows.get();
  const last = lastWindow(chat);
  // With every piece of a reply the list asks again: its window moves only when rows come or go.
  const key = [items.length, items[0]?.id, items.at(-1)?.id, count, chat.conversationId.get()].join(' ');
  if (last.key !== key) {
    const ids = items.map(({ id }) => id);
    const { start, olderCameIn, anchor } = chatWindowStart(ids, last.anchor, count);
    if (olderCameIn) chat.views.mountCap = TOP_MOUNTED_ROWS;
    Object.assign(last, { key, start, anchor });
  }
  return last.start ? items.slice(last.start) : items;
}
