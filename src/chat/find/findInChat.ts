import type { OpenChat } from '@/chat/openChat';
import { clearFocus, focusMessage } from '@/chat/scrolling/focusMessage';
import { createFindHits } from './findHits';
import { showWholeHistory } from './savedHistoryForFind';

const sameIds = (one: readonly string[], other: readonly string[]) =>
  one.length === other.length && one.every((id, place) => id === other[place]);

/** Place of the hit that is shown, in the reading order of the chat. */
export const shownHit = (hits: readonly string[], index: number) => Math.min(index, hits.length - 1);

/** Keeps the hits up to date while the find bar is open, and goes to the one that is chosen. */
export function followFind(chat: OpenChat): () => void {
  let words = '';
  let findHits = createFindHits('');
  /** The hit that was gone to. */
  let shown: string | undefined;

  const go = () => {
    const hits = chat.findHits.get();
    const id = hits[shownHit(hits, chat.findIndex.get())];
    if (id === shown) return;
    shown = id;
    if (id) void focusMessage(chat, { messageId: id, hit: words });
  };
  const look = () => {
    const query = chat.findOpen.get() ? chat.findQuery.get().trim() : '';
    const isNew = query !== words;
    if (isNew) {
      findHits = createFindHits(query);
      shown = undefined;
    }
    words = query;
    const hits = findHits(chat.chatRows.get());
    if (sameIds(hits, chat.findHits.get()) && !isNew) return;
    chat.findHits.set(hits);
    // Older messages come in while the reader looks at a hit, and replies grow: that moves nothing.
    const place = shown === undefined ? 0 : hits.indexOf(shown);
    if (place >= 0) chat.findIndex.set(place);
    go();
  };
  const open = () => {
    if (chat.findOpen.get()) void showWholeHistory(chat).catch(() => {});
    look();
  };
  const stops = [
    chat.findOpen.subscribe(open),
    chat.findIndex.subscribe(go),
    ...[chat.findQuery, chat.chatRows].map((value) => value.subscribe(look)),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}

/** To another hit; beyond the ends it starts over at the other one. */
export function moveToHit(chat: OpenChat, steps: number) {
  const hits = chat.findHits.get();
  const index = shownHit(hits, chat.findIndex.get()) + steps;
  if (hits.length) chat.findIndex.set((index + hits.length) % hits.length);
}

export const goToLastHit = (chat: OpenChat) =>
  chat.findIndex.set(Math.max(0, chat.findHits.get().length - 1));

export function closeFind(chat: OpenChat) {
  chat.findOpen.set(false);
  chat.findQuery.set('');
  chat.findIndex.set(0);
  clearFocus(chat);
}
