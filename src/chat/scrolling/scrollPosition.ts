import type { NativeScrollEvent } from 'react-native';
import type { OpenChat } from '@/chat/openChat';
import { nextFrame } from '@/lib/nextFrame';

/** The end counts as left once so much of it is out of sight. */
const BUTTON_FROM = 80;

const distanceToEnd = (chat: OpenChat) =>
  chat.contentHeightRef - chat.viewportHeightRef - chat.scrollOffsetRef;

function scrollToEnd(chat: OpenChat) {
  chat.scrollOffsetRef = Math.max(0, chat.contentHeightRef - chat.viewportHeightRef);
  chat.listRef?.scrollToOffset({ offset: chat.scrollOffsetRef, animated: false });
}

/** Keeps the end in view for readers who are there. */
export function followEnd(chat: OpenChat) {
  if (!chat.detached.get()) scrollToEnd(chat);
}

export function scrollToBottom(chat: OpenChat) {
  chat.detached.set(false);
  chat.showScrollButton.set(false);
  scrollToEnd(chat);
}

/** The reader takes hold of the list: from now on nothing moves under them. */
export const onDragStart = (chat: OpenChat) => chat.detached.set(true);

/** Back at the end, they follow it again. */
export const onScrollSettled = (chat: OpenChat) => chat.detached.set(distanceToEnd(chat) > 1);

type Scrolled = Pick<NativeScrollEvent, 'contentOffset' | 'contentSize' | 'layoutMeasurement'>;

/** Wheels and keys scroll without a drag: who goes up leaves the end, and who comes back to it follows again. */
export function onTranscriptScroll(
  chat: OpenChat,
  { contentOffset, contentSize, layoutMeasurement }: Scrolled,
) {
  const goesUp = contentOffset.y < chat.scrollOffsetRef - 1;
  chat.scrollOffsetRef = contentOffset.y;
  chat.contentHeightRef = contentSize.height;
  chat.viewportHeightRef = layoutMeasurement.height;
  if (distanceToEnd(chat) <= 1) chat.detached.set(false);
  else if (goesUp) chat.detached.set(true);
  chat.showScrollButton.set(distanceToEnd(chat) > BUTTON_FROM);
}

export function onTranscriptLayout(chat: OpenChat, height: number) {
  chat.viewportHeightRef = height;
  followEnd(chat);
}

/** The rows show once the list stands at its end. */
export function onTranscriptContentSize(chat: OpenChat, height: number) {
  chat.contentHeightRef = height;
  followEnd(chat);
  if (!chat.revealed.get()) nextFrame(() => chat.revealed.set(true));
}
