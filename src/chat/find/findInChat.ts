import { hasOlderRows } from '@/chat/history/olderHistory';
import type { OpenChat } from '@/chat/openChat';
import { clearFocus, focusMessage, setSearchHitMark } from '@/chat/scrolling/focusMessage';
import { rowOfTarget, searchHitIn } from '@/chat/scrolling/focusTarget';
import { ignoreFailure } from '@/lib/faults';
import { createFindHits } from './findHits';
import { changeFind, NO_FIND } from './findState';
import { isNotAmong, NO_HITS, searchServer, TYPING_REST_MS } from './olderHits';
import { showWholeHistory } from './savedHistoryForFind';

const sameIds = (one: readonly string[], other: readonly string[]) =>
  one.length === other.length && one.every((id, place) => id === other[place]);

export const shownHit = (hits: readonly string[], index: number) => Math.min(index, hits.length - 1);

function createSearch(chat: OpenChat, words: string) {
  const findHits = createFindHits(words);
  /** Hits in messages that aren't loaded, the oldest first. */
  let older = NO_HITS;
  let isAnswered = false;
  let shown: string | undefined;

  const showCurrentHit = () => {
    const { hits, index } = chat.find.get();
    const id = hits[shownHit(hits, index)];
    if (id === shown) return;
    shown = id;
    if (id) void focusMessage(chat, { messageId: id, hit: words, isMarkLasting: true });
  };
  const update = () => {
    const rows = chat.chatRows.get();
    const here = findHits(rows);
    const before = older.messages.filter(isNotAmong(rows)).map(({ message_id: id = '' }) => id);
    const hits = [...before, ...here];
    const hasOlder = hasOlderRows(chat);
    changeFind(chat, {
      hasMore: older.isCut && (before.length > 0 || hasOlder),
      isSearching: !isAnswered && hasOlder,
    });
    const isSame = sameIds(hits, chat.find.get().hits);
    if (isSame && (shown !== undefined || !hits.length)) return;
    // The server may use another id for the same message.
    const row = shown === undefined ? undefined : rowOfTarget(rows, { messageId: shown });
    if (row && row.id !== shown) {
      shown = row.id;
      if (chat.searchHitMark.get()) setSearchHitMark(chat, searchHitIn(rows, row, words));
    }
    const place = shown === undefined ? -1 : hits.indexOf(shown);
    const first = here.length ? before.length : Math.max(0, before.length - 1);
    changeFind(chat, { ...(!isSame && { hits }), index: place < 0 ? first : place });
    showCurrentHit();
  };
  let isOver = false;
  const timer = setTimeout(async () => {
    const found = await searchServer(chat, words, () => !isOver);
    if (isOver) return;
    isAnswered = true;
    older = { ...found, messages: [...found.messages].reverse() };
    update();
  }, TYPING_REST_MS);
  return {
    showCurrentHit,
    update,
    end() {
      isOver = true;
      clearTimeout(timer);
    },
  };
}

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

export function moveToHit(chat: OpenChat, steps: number) {
  const { hits, index } = chat.find.get();
  const next = shownHit(hits, index) + steps;
  if (hits.length) changeFind(chat, { index: (next + hits.length) % hits.length });
}

export const goToLastHit = (chat: OpenChat) =>
  changeFind(chat, { index: Math.max(0, chat.find.get().hits.length - 1) });

export function closeFind(chat: OpenChat) {
  chat.find.set(NO_FIND);
  clearFocus(chat);
}
