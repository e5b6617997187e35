import { allowOlder, hasOlderRows, loadOlder } from '@/chat/history/olderHistory';
import type { OpenChat } from '@/chat/openChat';
import { within } from '@/lib/within';
import { screenSize } from '@/platform/screen/screenSize';
import type { ScrollMetrics } from '@/ui/list/RowList';
import { showTypedField } from './fitAskForm';
import { pinExtraAfterResize } from './pinGeometry';
import { scheduleReveal } from './revealTranscript';
import { followEnd, keyboardHeightNow, measurePin, releasePin } from './rowPin';
import { END_PADDING, endOffset, scrollTo, setDetached, updateScrollButton } from './scrollPosition';

/** Nearer to the first row older ones are fetched, or within one height of the view. */
const NEAR_START = 120;
/** Rows that fill so many views leave something to scroll. */
const FILLED_VIEWS = 1.5;

function loadOlderNearStart(chat: OpenChat) {
  const isNear = chat.scroll.offset < Math.max(NEAR_START, chat.scroll.viewportHeight);
  if (isNear && !chat.older.hasFailed) void loadOlder(chat);
}

/** The reader takes hold of the list: from now on nothing moves under them. */
export function onDragStart(chat: OpenChat) {
  chat.disclosureAnchor?.cancel();
  const { pin } = chat;
  const kept = pin?.hold && !chat.detached.get() ? pin.extra : 0;
  releasePin(chat);
  setDetached(chat, true);
  chat.scroll.isReaders = true;
  chat.scroll.detachViewport = chat.scroll.viewportHeight + kept;
  allowOlder(chat);
  loadOlderNearStart(chat);
}

function noteMetrics(chat: OpenChat, { offset, content, viewport }: ScrollMetrics) {
  chat.scroll.offset = offset;
  chat.scroll.movedAt = Date.now();
  chat.scroll.contentHeight = content;
  chat.scroll.viewportHeight = viewport;
}

export function onTranscriptScroll(chat: OpenChat, metrics: ScrollMetrics) {
  const goesUp = metrics.offset < chat.scroll.offset;
  // A view that grew at the end is moved before its height is told: where it stood counts.
  if (Math.abs(metrics.viewport - chat.scroll.viewportHeight) > 1) onTranscriptLayout(chat, metrics.viewport);
  noteMetrics(chat, metrics);
  // A reply may grow before the reader's hand comes to rest.
  chat.scroll.isAtEnd = endOffset(chat) - metrics.offset <= 1;
  updateScrollButton(chat);
  if (goesUp && chat.scroll.isReaders) loadOlderNearStart(chat);
}

/** Back at the end, they follow it again. */
export function onScrollSettled(chat: OpenChat, metrics: ScrollMetrics) {
  if (chat.pin?.hold) return;
  noteMetrics(chat, metrics);
  setDetached(chat, !chat.scroll.isAtEnd);
  followEnd(chat);
}

export function onTranscriptLayout(chat: OpenChat, height: number) {
  const { width } = screenSize.window();
  // A phone was folded or turned, and all rows are laid out anew: what stood at the top stays there, not the foot.
  const isReshaped = width !== chat.scroll.windowWidth;
  const before = isReshaped ? 0 : chat.scroll.viewportHeight;
  const shrunkBy = before ? before - height : 0;
  chat.scroll.windowWidth = width;
  chat.scroll.viewportHeight = height;
  const isTyping = keyboardHeightNow() > 0;
  if (!isTyping) chat.scroll.tallestViewport = Math.max(chat.scroll.tallestViewport, height);

  const { pin } = chat;
  if (pin?.plan && shrunkBy < -1 && !isTyping) pin.plan = 0;
  if ((isReshaped || shrunkBy > 1) && showTypedField(chat)) return;
  if (chat.detached.get() && shrunkBy !== 0) return keepFoot(chat, height, shrunkBy);
  if (pin?.hold && pin.offset !== null && Math.abs(shrunkBy) > 1) {
    pin.extra = pinExtraAfterResize(pin.extra, shrunkBy, pin.offset, pin.end, height, END_PADDING);
  }
  followEnd(chat);
}

/** The rows at the foot stay there when the keyboard opens or closes, up to the height at which the reader left the end. */
function keepFoot(chat: OpenChat, height: number, shrunkBy: number) {
  if (chat.pin) void measurePin(chat);
  const most = chat.scroll.detachViewport || Number.POSITIVE_INFINITY;
  const moved = chat.scroll.offset + Math.min(height + shrunkBy, most) - Math.min(height, most);
  const offset = within(moved, 0, endOffset(chat));
  if (Math.abs(offset - chat.scroll.offset) >= 1) scrollTo(chat, offset);
}

/** Without enough rows there would be nothing to scroll, and no way to the older ones. */
export function fillView(chat: OpenChat) {
  if (!chat.scroll.viewportHeight || !chat.chatRows.get().length) return;
  const isFilled = chat.scroll.contentHeight > FILLED_VIEWS * chat.scroll.viewportHeight;
  if (!isFilled && chat.historyTried.get() && !chat.older.hasFailed && hasOlderRows(chat)) {
    void loadOlder(chat);
  }
}

export function onTranscriptContentSize(chat: OpenChat, height: number) {
  chat.scroll.contentHeight = height;
  followEnd(chat);
  if (chat.detached.get()) void measurePin(chat);
  fillView(chat);
  scheduleReveal(chat);
}
