import type { OpenChat } from '@/chat/openChat';
import { drawFewRows } from '@/chat/state/transcriptState';
import { memoize } from '@/lib/memoize';

export const END_PADDING = 24;
const BUTTON_FROM = 80;

export function setDetached(chat: OpenChat, detached: boolean) {
  if (detached && !chat.detached.get()) chat.scroll.detachViewport = chat.scroll.viewportHeight;
  if (!detached) drawFewRows(chat);
  chat.detached.set(detached);
}

export function scrollTo(chat: OpenChat, offset: number, isGliding = false) {
  chat.scroll.isReaders = false;
  chat.scroll.offset = offset;
  chat.views.list?.scrollTo(offset, isGliding);
}

export const endOffset = (chat: OpenChat) =>
  Math.max(0, chat.scroll.contentHeight - chat.scroll.viewportHeight);

/**
 * The list stays at the pinned message while the reader hasn't scrolled, or while the reply doesn't fill the
 * view.
 */
export const pinHolds = ({ pin, pinBlank }: OpenChat): boolean =>
  pin !== null && pin.offset !== null && (pin.hold || (pinBlank.get() ?? 0) > 0);

/** Phones lay out the last rows a moment after they report the list's height. */
const AGAIN_MS = 64;

const lastScroll = memoize((_: OpenChat) => ({
  timer: undefined as ReturnType<typeof setTimeout> | undefined,
}));
export const cancelScrollToEnd = (chat: OpenChat) => clearTimeout(lastScroll(chat).timer);

export function scrollToEnd(chat: OpenChat) {
  scrollTo(chat, endOffset(chat));
  cancelScrollToEnd(chat);
  lastScroll(chat).timer = setTimeout(() => {
    if (!chat.detached.get() && !pinHolds(chat)) scrollTo(chat, endOffset(chat));
  }, AGAIN_MS);
}

export function updateScrollButton(chat: OpenChat) {
  const { pin } = chat;
  const { contentHeight, viewportHeight, offset } = chat.scroll;
  const isPlaced = pin !== null && (pin.offset !== null || pin.arm);
  if (isPlaced && (pin.arm || Date.now() < pin.settleAt)) return;
  // The empty space below a pinned message and its reply doesn't count.
  const end = isPlaced ? pin.end + END_PADDING : contentHeight;
  chat.showScrollButton.set(end - viewportHeight - offset > BUTTON_FROM);
}
