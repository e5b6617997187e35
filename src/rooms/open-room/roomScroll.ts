import type { ScrollMetrics } from '@/ui/list/rowListTypes';
import type { OpenRoom } from './openRoom';
import { loadOlder } from './roomHistory';
import { showNewest, showOlder } from './shownMessages';

/** In points. If the reader scrolls closer to the end, the list follows new messages again. */
const NEAR_END = 40;
const isNearEnd = ({ content, viewport, offset }: ScrollMetrics) => content - viewport - offset < NEAR_END;

/** Closer to the end, the button that leads there would cover the controls of the last messages. */
const isFarFromEnd = ({ content, viewport, offset }: ScrollMetrics) => content - viewport - offset > viewport;

/** Phones may scroll before new rows are laid out, so the list scrolls once more after this time. */
const SECOND_SCROLL_MS = 64;

function scrollToEnd(room: OpenRoom) {
  const scroll = () => room.list?.scrollTo(Math.max(0, room.scroll.content - room.scroll.viewport));
  scroll();
  clearTimeout(room.scroll.secondScrollTimer);
  room.scroll.secondScrollTimer = setTimeout(() => {
    if (room.scroll.followingBottom && !room.scroll.userScrolling) scroll();
  }, SECOND_SCROLL_MS);
}

export function followBottom(room: OpenRoom) {
  Object.assign(room.scroll, { followingBottom: true, contentBeforeOlder: null });
  room.awayFromBottom.set(false);
  showNewest(room);
  scrollToEnd(room);
}

export function stopFollowing(room: OpenRoom) {
  room.scroll.followingBottom = false;
}

/** Called after a jump. If all messages fit on the screen, the reader is still at the end. */
export function leaveBottom(room: OpenRoom) {
  const { content, viewport } = room.scroll;
  const isAway = content === 0 || content > viewport;
  room.scroll.followingBottom = !isAway;
  room.awayFromBottom.set(isAway);
}

function showOrLoadOlder(room: OpenRoom) {
  if (!showOlder(room)) void loadOlder(room);
}

/** For the button above the first message. */
export function showEarlier(room: OpenRoom) {
  stopFollowing(room);
  showOrLoadOlder(room);
}

function loadOlderNearStart(room: OpenRoom) {
  const { offset, viewport, content, contentBeforeOlder } = room.scroll;
  // Until new rows are laid out, phones report old positions, which must not add even more rows.
  if (offset < viewport && content !== contentBeforeOlder) showOrLoadOlder(room);
}

/** At the very top, dragging causes no scroll events, so older messages are loaded here, too. */
export function onDragStart(room: OpenRoom) {
  Object.assign(room.scroll, { userScrolling: true, leftEndByJump: false });
  loadOlderNearStart(room);
}

export function onScroll(room: OpenRoom, metrics: ScrollMetrics) {
  const { scroll } = room;
  const goesUp = metrics.offset < scroll.offset;
  Object.assign(scroll, metrics);
  if (!scroll.userScrolling) return;
  scroll.followingBottom = isNearEnd(metrics);
  room.awayFromBottom.set(isFarFromEnd(metrics));
  if (goesUp) loadOlderNearStart(room);
}

export function onScrollSettled(room: OpenRoom, metrics: ScrollMetrics) {
  onScroll(room, metrics);
  room.scroll.userScrolling = false;
}

export function onResize(room: OpenRoom, size: Partial<ScrollMetrics>) {
  // Touching a text has stopped following, but the keyboard must not cover the newest messages.
  if (size.viewport && size.viewport < room.scroll.viewport && isNearEnd(room.scroll))
    room.scroll.followingBottom = true;
  Object.assign(room.scroll, size);
  if (room.scroll.followingBottom) scrollToEnd(room);
  // New messages are added below the visible part, so the button to the end appears.
  else if (!isNearEnd(room.scroll)) room.awayFromBottom.set(true);
}
