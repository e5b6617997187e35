import { hasOlderRows } from '@/chat/history/olderHistory';
import type { OpenChat } from '@/chat/openChat';
import { clearFocus, focusMessage, setSearchHitMark } from '@/chat/scrolling/focusMessage';
import { rowOfTarget, searchHitIn } from '@/chat/scrolling/focusTarget';
import { ignoreFailure } from '@/lib/faults';
import { createFindHits } from './findHits';
import { changeFind, NO_FIND } from './findState';
import { isNotIn, NO_HITS, searchServer, TYPING_PAUSE_MS } from './olderHits';
import { showWholeHistory } from './savedHistoryForFind';

const sameIds = (one: readonly string[], other: readonly string[]) =>
  one.length === other.length && one.every((id, index) => id === other[index]);

/** There may be fewer hits than before, so the last one counts then. */
export const currentHitIndex = (hits: readonly string[], index: number) => Math.min(index, hits.length - 1);

function createSearch(chat: OpenChat, words: string) {
  const findHits = createFindHits(words);
  /** Hits in messages that aren't loaded, the oldest first. */
  let serverHits = NO_HITS;
  let hasServerHits = false;
  let shownId: string | undefined;

  const showCurrentHit = () => {
    const { hits, index } = chat.find.get();
    const id = hits[currentHitIndex(hits, index)];
    if (id === shownId) return;
    shownId = id;
    if (id) void focusMessage(chat, { messageId: id, hit: words, isMarkLasting: true });
  };
  const update = () => {
    const rows = chat.chatRows.get();
    const loadedHits = findHits(rows);
    const olderHits = serverHits.messages.filter(isNotIn(rows)).map(({ message_id: id = '' }) => id);
    const hits = [...olderHits, ...loadedHits];
    const hasOlder = hasOlderRows(chat);
    changeFind(chat, {
      hasMore: serverHits.hasMore && (olderHits.length > 0 || hasOlder),
      isSearching: !hasServerHits && hasOlder,
    });
    const hasSameHits = sameIds(hits, chat.find.get().hits);
    const isHitShown = shownId !== undefined;
    if (hasSameHits && (isHitShown || !hits.length)) return;
    // The server may use another id for the same message.
    const row = shownId === undefined ? undefined : rowOfTarget(rows, { messageId: shownId });
    if (row && row.id !== shownId) {
      shownId = row.id;
      if (chat.searchHitMark.get()) setSearchHitMark(chat, searchHitIn(rows, row, words));
    }
    const shownIndex = shownId === undefined ? -1 : hits.indexOf(shownId);
    // The search begins at the first loaded hit, or at the newest of those that aren't loaded.
    const startIndex = loadedHits.length ? olderHits.length : Math.max(0, olderHits.length - 1);
    changeFind(chat, { ...(!hasSameHits && { hits }), index: shownIndex < 0 ? startIndex : shownIndex });
    showCurrentHit();
  };
  let isOver = false;
  const timer = setTimeout(async () => {
    const found = await searchServer(chat, words, () => !isOver);
    if (isOver) return;
    hasServerHits = true;
    serverHits = { ...found, messages: [...found.messages].reverse() };
    update();
  }, TYPING_PAUSE_MS);
  return {
    showCurrentHit,
    update,
    end() {
      isOver = true;
      clearTimeout(timer);
    },
  };
}

/** Searches the chat whenever the words in the find bar change. */
export function followFind(chat: OpenChat): () => void {
  let words = '';
  let search: ReturnType<typeof createSearch> | null = null;

  const start = () => {
    const { isOpen, query: typed } = chat.find.get();
    const query = isOpen ? typed.trim() : '';
    if (query === words) return;
    words = query;
    search?.end();
    setSearchHitMark(chat, null);
    search = query ? createSearch(chat, query) : null;
    if (search) search.update();
    else changeFind(chat, { hits: NO_FIND.hits, hasMore: false, isSearching: false });
  };
  let wasOpen = false;
  const follow = () => {
    const { isOpen } = chat.find.get();
    if (isOpen && !wasOpen) void showWholeHistory(chat).catch(ignoreFailure);
    wasOpen = isOpen;
    start();
    search?.showCurrentHit();
  };
  const stops = [chat.find.subscribe(follow), chat.chatRows.subscribe(() => search?.update())];
  return () => {
    search?.end();
    for (const stop of stops) stop();
  };
}

/** Goes to the next hit (1) or the previous one (-1). */
export function moveToHit(chat: OpenChat, steps: 1 | -1) {
  const { hits, index } = chat.find.get();
  const next = currentHitIndex(hits, index) + steps;
  if (hits.length) changeFind(chat, { index: (next + hits.length) % hits.length });
}

export const goToLastHit = (chat: OpenChat) =>
  changeFind(chat, { index: Math.max(0, chat.find.get().hits.length - 1) });

export function closeFind(chat: OpenChat) {
  chat.find.set(NO_FIND);
  clearFocus(chat);
}
