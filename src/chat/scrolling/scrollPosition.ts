import { hasOlderRows, loadOlder } from '@/chat/history/olderHistory';
import type { OpenChat } from '@/chat/openChat';
import { OPEN_WINDOW_ROWS } from '@/chat/transcript/rowWindow';
import type { ScrollMetrics } from '@/ui/list/RowList';
import { scheduleReveal } from './revealTranscript';

/** The end counts as left once so much of it is out of sight. */
const BUTTON_FROM = 80;
/** Nearer to the first row older ones are fetched, or within one height of the view. */
const NEAR_START = 120;
/** Rows that fill so many views leave something to scroll. */
const FILLED_VIEWS = 1.5;

export function setDetached(chat: OpenChat, detached: boolean) {
  if (detached && !chat.detached.get()) chat.detachViewportRef = chat.viewportHeightRef;
  if (!detached) chat.mountCapRef = OPEN_WINDOW_ROWS;
  chat.detached.set(detached);
}

/** Every scroll that the reader didn't do. */
export function scrollTo(chat: OpenChat, offset: number, isGliding = false) {
  chat.scrollOffsetRef = offset;
  chat.listRef?.scrollTo(offset, isGliding);
}

export const endOffset = (chat: OpenChat) => Math.max(0, chat.contentHeightRef - chat.viewportHeightRef);

/** Keeps the end in view for readers who are there. */
export function followEnd(chat: OpenChat) {
  if (!chat.detached.get()) scrollTo(chat, endOffset(chat));
}

export function scrollToBottom(chat: OpenChat) {
  setDetached(chat, false);
  chat.showScrollButton.set(false);
  followEnd(chat);
}

function loadOlderNearStart(chat: OpenChat) {
  const isNear = chat.scrollOffsetRef < Math.max(NEAR_START, chat.viewportHeightRef);
  if (isNear && !chat.olderLoadFailedRef) void loadOlder(chat);
}

/** The reader takes hold of the list: from now on nothing moves under them. */
export function onDragStart(chat: OpenChat) {
  setDetached(chat, true);
  chat.olderLoadFailedRef = false;
  loadOlderNearStart(chat);
}

function noteMetrics(chat: OpenChat, { offset, content, viewport }: ScrollMetrics) {
  chat.scrollOffsetRef = offset;
  chat.contentHeightRef = content;
  chat.viewportHeightRef = viewport;
}

export function onTranscriptScroll(chat: OpenChat, metrics: ScrollMetrics) {
  const goesUp = metrics.offset < chat.scrollOffsetRef;
  noteMetrics(chat, metrics);
  const left = endOffset(chat) - metrics.offset;
  // A reply may grow before the reader's hand comes to rest.
  chat.isAtEndRef = left <= 1;
  chat.showScrollButton.set(left > BUTTON_FROM);
  if (goesUp && chat.detached.get()) loadOlderNearStart(chat);
}

/** Back at the end, they follow it again. */
export function onScrollSettled(chat: OpenChat, metrics: ScrollMetrics) {
  noteMetrics(chat, metrics);
  setDetached(chat, !chat.isAtEndRef);
  followEnd(chat);
}

export function onTranscriptLayout(chat: OpenChat, height: number) {
  chat.viewportHeightRef = height;
  followEnd(chat);
}

/** Without enough rows there would be nothing to scroll, and no way to the older ones. */
function fillView(chat: OpenChat) {
  const isFilled = chat.contentHeightRef > FILLED_VIEWS * chat.viewportHeightRef;
  if (!isFilled && chat.historyTried.get() && !chat.olderLoadFailedRef && hasOlderRows(chat)) {
    void loadOlder(chat);
  }
}

export function onTranscriptContentSize(chat: OpenChat, height: number) {
  chat.contentHeightRef = height;
  followEnd(chat);
  fillView(chat);
  scheduleReveal(chat);
}
