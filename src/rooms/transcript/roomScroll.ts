import type { OpenRoom } from '@/rooms/open-room/openRoom';
import { loadOlder } from '@/rooms/open-room/roomHistory';
import type { ScrollMetrics } from '@/ui/list/rowListTypes';
import { showNewest, showOlder } from './shownMessages';

/** So near to the end the reader follows it again. */
const NEAR_END = 40;

function scrollToEnd({ list, scroll }: OpenRoom) {
  list?.scrollTo(Math.max(0, scroll.content - scroll.viewport));
}

/** Back to the newest message, and on with each that comes. */
export function followBottom(room: OpenRoom) {
  room.scroll.followingBottom = true;
  room.awayFromBottom.set(false);
  showNewest(room);
  scrollToEnd(room);
}

/** From now on new messages move nothing. */
export function stayHere(room: OpenRoom) {
  room.scroll.followingBottom = false;
}

function loadOlderNearStart(room: OpenRoom) {
  if (room.scroll.offset < room.scroll.viewport && !showOlder(room)) void loadOlder(room);
}

/** At the very top nothing scrolls any more, but the reader asks for what is above. */
export function onDragStart(room: OpenRoom) {
  room.scroll.userScrolling = true;
  loadOlderNearStart(room);
}

export function onScroll(room: OpenRoom, metrics: ScrollMetrics) {
  const { scroll } = room;
  const goesUp = metrics.offset < scroll.offset;
  Object.assign(scroll, metrics);
  if (!scroll.userScrolling) return;
  const isNearEnd = metrics.content - metrics.viewport - metrics.offset < NEAR_END;
  scroll.followingBottom = isNearEnd;
  room.awayFromBottom.set(!isNearEnd);
  if (goesUp) loadOlderNearStart(room);
}

export function onScrollSettled(room: OpenRoom, metrics: ScrollMetrics) {
  onScroll(room, metrics);
  room.scroll.userScrolling = false;
}

export function onResize(room: OpenRoom, size: Partial<ScrollMetrics>) {
  Object.assign(room.scroll, size);
  if (room.scroll.followingBottom) scrollToEnd(room);
}
