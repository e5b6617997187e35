import type { OpenChat } from '@/chat/openChat';
import { perChat } from '@/chat/state/perChat';
import type { Pin } from '@/chat/state/scrollingState';
import { keyboard } from '@/platform/screen/keyboard';
import { measurePinView } from './measurePinView';
import { PIN_TOP_MARGIN, pinBlankSpace, pinPlannedViewport, pinScrollOffset } from './pinGeometry';
import {
  END_PADDING,
  endOffset,
  pinHolds,
  scrollTo,
  scrollToEnd,
  setDetached,
  updateScrollButton,
} from './scrollPosition';

/** The first scroll to a pinned message is animated: corrections wait until it has ended. */
const ANIMATION_MS = 450;
const CORRECT_AFTER_MS = 480;
/** If the message can't be measured by then, the list follows its end instead. */
const MEASURE_TIMEOUT_MS = 900;

export const keyboardHeightNow = () => keyboard.frame()?.height ?? 0;

/** Called when the list has grown: scrolls to its end, unless the reader or a pinned message prevents that. */
export function followEnd(chat: OpenChat) {
  if (chat.detached.get()) return;
  const { pin } = chat;
  if (pin) void measurePin(chat);
  if (!pin || (pin.offset === null && !pin.awaitsScroll)) scrollToEnd(chat);
}

/** Scrolls to a sent message and keeps it near the top while its reply grows. */
export function pinRow(chat: OpenChat, id: string, topMargin = PIN_TOP_MARGIN, keyboardHeight = 0) {
  chat.disclosureAnchor?.cancel();
  const fullViewport = keyboardHeight > 0 ? chat.scroll.viewportHeight + keyboardHeight : 0;
  const pin: Pin = {
    id,
    topMargin,
    offset: null,
    keyboardScroll: 0,
    contentEnd: 0,
    staysPinned: true,
    awaitsScroll: true,
    settleAt: 0,
    fullViewport,
  };
  const isFar = chat.detached.get() && endOffset(chat) - chat.scroll.offset > chat.scroll.viewportHeight;
  chat.pin = pin;
  // The empty space of an earlier pin stays until the new message is measured.
  chat.pinBlank.set(chat.pinBlank.get() ?? 0);
  chat.showScrollButton.set(false);
  setDetached(chat, false);
  // Only rows close to the view are laid out, so the list first jumps to its end.
  if (isFar) scrollToEnd(chat);
  followEnd(chat);
  setTimeout(() => {
    if (chat.pin !== pin || pin.offset !== null) return;
    pin.awaitsScroll = false;
    followEnd(chat);
  }, MEASURE_TIMEOUT_MS);
}

export function clearPin(chat: OpenChat) {
  chat.pin = null;
  chat.pinBlank.set(null);
  chat.leastListHeight.set(0);
}

/** Keeps the space below the last message, because the list would jump without it. */
export function releasePin({ pin }: OpenChat) {
  if (!pin) return;
  pin.staysPinned = false;
  pin.awaitsScroll = false;
  pin.keyboardScroll = 0;
}

export function scrollToBottom(chat: OpenChat) {
  chat.disclosureAnchor?.cancel();
  releasePin(chat);
  setDetached(chat, false);
  chat.showScrollButton.set(false);
  const offset = chat.pin?.offset ?? null;
  if (offset !== null && (chat.pinBlank.get() ?? 0) > 0) scrollTo(chat, offset);
  else scrollToEnd(chat);
  followEnd(chat);
}

/** How often a measurement was requested since the running one began. */
const measurements = perChat(() => ({ requests: 0 }));

export async function measurePin(chat: OpenChat): Promise<void> {
  const { pin } = chat;
  if (!pin) return;
  const measurement = measurements(chat);
  measurement.requests += 1;
  if (measurement.requests > 1) return;
  const [row, content, marker] = await Promise.all([
    measurePinView(chat.views.rows.get(pin.id)),
    measurePinView(chat.views.list?.content()),
    measurePinView(chat.views.endMarker, { needsHeight: false }),
  ]);
  const needsRepeat = measurement.requests > 1;
  measurement.requests = 0;
  if (chat.pin === pin) {
    if (row && content && marker) {
      pin.contentEnd = marker.top - content.top;
      placePin(chat, pin, row.top - content.top, row.height);
    } else if (!pin.staysPinned && !pin.awaitsScroll && !chat.detached.get()) scrollToEnd(chat);
  }
  if (needsRepeat) await measurePin(chat);
}

function placePin(chat: OpenChat, pin: Pin, top: number, height: number) {
  const viewport = chat.scroll.viewportHeight;
  pin.offset = pinScrollOffset(top, height, pin.topMargin, viewport);
  const keyboardHeight = keyboardHeightNow();
  if (keyboardHeight > 0)
    pin.fullViewport = Math.max(pin.fullViewport, chat.scroll.tallestViewport || viewport + keyboardHeight);
  const fullHeight = pinPlannedViewport(viewport, pin.fullViewport);
  const blank = pinBlankSpace(pin.offset, fullHeight, pin.contentEnd, END_PADDING);
  // A last point of space would hold the list at the message for good.
  if (blank === 0 || Math.abs(blank - (chat.pinBlank.get() ?? 0)) > 1) chat.pinBlank.set(blank);
  chat.leastListHeight.set(pin.offset + fullHeight);
  holdPinOffset(chat);
  updateScrollButton(chat);
}

function holdPinOffset(chat: OpenChat) {
  const { pin } = chat;
  if (!pin || pin.offset === null || chat.detached.get()) return;
  const target = pin.offset + pin.keyboardScroll;
  if (endOffset(chat) < target - 1) return;
  const distance = Math.abs(chat.scroll.offset - target);
  if (pin.awaitsScroll) {
    pin.awaitsScroll = false;
    if (distance < 2) return;
    pin.settleAt = Date.now() + ANIMATION_MS;
    scrollTo(chat, target, true);
    setTimeout(() => chat.pin === pin && void measurePin(chat), CORRECT_AFTER_MS);
  } else if (Date.now() >= pin.settleAt) {
    if (!pinHolds(chat)) scrollToEnd(chat);
    else if (distance > 1) scrollTo(chat, target);
  }
}
