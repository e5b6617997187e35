import { memoize } from '@/lib/memoize';
import type { ScrollMetrics } from '@/ui/list/rowListTypes';
import type { OpenRoom } from './openRoom';
import { loadOlder } from './roomHistory';
import { showNewest, showOlder } from './shownMessages';

/** So near to the end the reader follows it again. */
const NEAR_END = 40;
const isNearEnd = ({ content, viewport, offset }: ScrollMetrics) => content - viewport - offset < NEAR_END;

/** Phones may scroll before they lay out the rows whose height they have told. */
const AGAIN_MS = 64;

const lastScroll = memoize((_: OpenRoom) => ({
  timer: undefined as ReturnType<typeof setTimeout> | undefined,
}));

function scrollToEnd(room: OpenRoom) {
  const scroll = () => room.list?.scrollTo(Math.max(0, room.scroll.content - room.scroll.viewport));
  scroll();
  const last = lastScroll(room);
  clearTimeout(last.timer);
  last.timer = setTimeout(() => {
    if (room.scroll.followingBottom && !room.scroll.userScrolling) scroll();
  }, AGAIN_MS);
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

/** The reader was led to a message. While the whole room is in view, nothing lies further down. */
export function leaveBottom(room: OpenRoom) {
  const { content, viewport } = room.scroll;
  const isAway = content === 0 || content > viewport;
  room.scroll.followingBottom = !isAway;
  room.awayFromBottom.set(isAway);
}

function loadOlderNearStart(room: OpenRoom) {
  if (room.scroll.offset < room.scroll.viewport && !showOlder(room)) void loadOlder(room);
}

/** At the very top nothing scrolls any more, but the reader asks for what is above. */
export function onDragStart(room: OpenRoom) {
  Object.assign(room.scroll, { userScrolling: true, leftEnd: false });
  loadOlderNearStart(room);
}

export function onScroll(room: OpenRoom, metrics: ScrollMetrics) {
  const { scroll } = room;
  const goesUp = metrics.offset < scroll.offset;
  Object.assign(scroll, metrics);
  if (!scroll.userScrolling) return;
  scroll.followingBottom = isNearEnd(metrics);
  room.awayFromBottom.set(!scroll.followingBottom);
  if (goesUp) loadOlderNearStart(room);
}

export function onScrollSettled(room: OpenRoom, metrics: ScrollMetrics) {
  onScroll(room, metrics);
  room.scroll.userScrolling = false;
}

export function onResize(room: OpenRoom, size: Partial<ScrollMetrics>) {
  Object.assign(room.scroll, size);
  if (room.scroll.followingBottom) scrollToEnd(room);
  // A text that is touched stays in its place: news comes in below, out of sight.
  else if (!isNearEnd(room.scroll)) room.awayFromBottom.set(true);
}
