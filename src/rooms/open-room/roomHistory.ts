import { replaceEqualDeep } from '@tanstack/react-query';
import { api } from '@/api/api';
import { isGone } from '@/api/request/apiError';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { queryClient } from '@/cache/queryClient';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { t } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { appState } from '@/platform/system/appState';
import { mergeRoomDeliveries } from '@/rooms/messages/deliveries';
import type { RoomMessage } from '@/rooms/messages/roomRecords';
import { roomThread } from '@/rooms/messages/roomThread';
import { type HistoryRange, joinHistory, leavesGap, savedHistory, withOlder } from './joinHistory';
import { isCurrent, type OpenRoom } from './openRoom';
import { forgetSentDraft, moveDraftToDrawer } from './roomDraft';

const FIRST_RETRY_MS = 1500;
/** Retries after 1.5, 3 and 6 seconds. After further failures, the regular poll tries again. */
const QUICK_RETRIES = 3;
/** A longer room shrinks to its newest page when it opens, because each new message stores the whole room again. */
const MAX_KEPT = 150;

/** Compared with "background", because the app isn't "active" yet while it starts. */
const mayLoad = (room: OpenRoom) => isCurrent(room) && appState.current() !== 'background';

export const readPage = (room: OpenRoom, before?: string) =>
  api.getRoomMessages(room.id, { markRead: !before, before, ownerId: room.user.id });

async function readOlder(room: OpenRoom, range: HistoryRange): Promise<HistoryRange> {
  const cursor = range.before_cursor;
  if (!cursor) throw new Error('Invalid room history cursor');
  const page = await readPage(room, cursor);
  if (page.has_more && page.before_cursor === cursor) throw new Error('Invalid room history cursor');
  return withOlder(range, { ...page, messages: page.messages ?? [] });
}

const isMissing = (id: string | undefined, { messages }: HistoryRange) =>
  id !== undefined && !messages.some((message) => message.id === id);

/**
 * Loads older pages until they reach the messages on screen and contain the message to jump to. Returns null
 * if the result is no longer needed.
 */
async function roomHistoryThrough(room: OpenRoom, newest: HistoryRange, isWanted: () => boolean) {
  const target = room.focusTarget.get()?.id;
  let loaded = newest;
  for (let pages = 0; isWanted(); pages += 1) {
    const known = savedHistory(room.snapshot.get());
    const shrinks = known.messages.length > MAX_KEPT && !room.reload.hasLoaded && room.scroll.followingBottom;
    const joined = shrinks ? loaded : joinHistory(known, loaded);
    const isTargetMissing = isMissing(target, joined);
    // Somebody who reads further up stays there, so no messages may be missing between there and the newest
    // ones. At the end of the room, the newest page is enough.
    const isReadingAbove = room.reload.hasLoaded && !room.scroll.followingBottom;
    const needsMore = isTargetMissing || (isReadingAbove && leavesGap(known, loaded));
    if (!joined.has_more || !needsMore) return { history: joined, isTargetFound: !isTargetMissing };
    if (isTargetMissing && pages) room.jumpPages.set(pages);
    loaded = await readOlder(room, joined);
  }
  return null;
}

function meansRoomIsGone(error: unknown): boolean {
  const { status } = readFailure(error);
  return status === 403 || isGone(status);
}

const isUnread = ({ id }: OpenRoom): boolean =>
  Boolean(roomThread(queryClient.getQueryData(threadsQuery.queryKey), id)?.unread);

async function readNewest(room: OpenRoom): Promise<void> {
  const countAtStart = room.changeCount;
  const target = room.focusTarget.get();
  const isWanted = () =>
    mayLoad(room) && room.changeCount === countAtStart && room.focusTarget.get() === target;
  try {
    await ensureValidAccessToken();
    if (!isWanted()) return;
    room.liveIds.clear();
    const page = await readPage(room);
    const newest = { ...page, messages: page.messages ?? [] };
    const loaded = await roomHistoryThrough(room, newest, isWanted);
    if (!loaded || !isWanted()) return;
    const { history, isTargetFound } = loaded;

    const before = room.snapshot.get();
    const isLive = ({ id }: RoomMessage) => room.liveIds.has(id);
    const saved = [
      ...history.messages.filter((message) => !isLive(message)),
      ...before.messages.filter(isLive),
    ];
    const next = {
      ...page,
      ...history,
      cacheOwnerId: room.user.id,
      messages: mergeRoomDeliveries(saved, before.messages, room.user.id, room.id),
    };
    // Unchanged records stay the same objects, so that they are neither drawn nor stored again.
    const snapshot = replaceEqualDeep(before, next);
    Object.assign(room.reload, { hasLoaded: true, failures: 0, newestPage: newest });
    room.loadFailure.set(null);
    room.loading.set(false);
    room.snapshot.set(snapshot);
    forgetSentDraft(room);
    if (target && !isTargetFound) {
      clearFocusTarget(room);
      room.surroundings.toast.info(t('roomChat.messageUnavailable'));
    }
    if (snapshot !== before || isUnread(room))
      void queryClient.invalidateQueries({ queryKey: threadsQuery.queryKey });
  } catch (error) {
    if (!isWanted()) return;
    const isRoomGone = meansRoomIsGone(error);
    const { failures } = room.reload;
    room.reload.failures += 1;
    if (!isRoomGone && failures < QUICK_RETRIES)
      setTimeout(() => void load(room), FIRST_RETRY_MS * 2 ** failures);
    // The first failure isn't shown, because the retry usually succeeds.
    if (!isRoomGone && !failures) return;
    if (isRoomGone) moveDraftToDrawer(room);
    room.loadFailure.set(isRoomGone ? 'gone' : 'temporary');
    room.loading.set(false);
  } finally {
    if (room.focusTarget.get() === target) room.jumpPages.set(null);
  }
}

/** Loads the newest messages. All calls during a load share one more load after it. */
export function load(room: OpenRoom): Promise<void> {
  const { reload } = room;
  if (reload.running) {
    reload.loadAgain = true;
    return reload.running;
  }
  if (!mayLoad(room)) return Promise.resolve();
  const run = async () => {
    let countAtStart: number;
    do {
      reload.loadAgain = false;
      countAtStart = room.changeCount;
      await readNewest(room);
      // Local changes during the load have made its result outdated.
    } while ((reload.loadAgain || room.changeCount !== countAtStart) && mayLoad(room));
    reload.running = null;
  };
  reload.running = run();
  return reload.running;
}

export async function loadOlder(room: OpenRoom): Promise<void> {
  const { has_more: hasMore, before_cursor: cursor } = room.snapshot.get();
  if (!isCurrent(room) || room.loadingOlder.get() || !hasMore || !cursor) return;
  room.loadingOlder.set(true);
  const countAtStart = room.changeCount;
  try {
    const page = await readPage(room, cursor);
    const snapshot = room.snapshot.get();
    // Another load may have added these messages meanwhile, or the history may have been cleared.
    const isWanted = room.changeCount === countAtStart && snapshot.before_cursor === cursor;
    if (!isCurrent(room) || !isWanted) return;
    const history = withOlder(savedHistory(snapshot), { ...page, messages: page.messages ?? [] });
    const messages = mergeRoomDeliveries(history.messages, snapshot.messages, room.user.id, room.id);
    if (messages.length > snapshot.messages.length) room.scroll.contentBeforeOlder = room.scroll.content;
    room.snapshot.set({ ...snapshot, ...history, messages });
  } catch {
    if (isCurrent(room)) room.surroundings.toast.show(t('common.loadFailed'), 'error');
  } finally {
    room.loadingOlder.set(false);
  }
}

export function clearFocusTarget(room: OpenRoom) {
  if (!room.focusTarget.get()) return;
  room.focusTarget.set(null);
  room.jumpPages.set(null);
  room.loadFailure.set(null);
}
