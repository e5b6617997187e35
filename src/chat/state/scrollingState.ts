import type { DisclosureAnchor } from '@/chat/scrolling/disclosureAnchor';
import { createStore } from '@/lib/store';

/** Keeps a sent message near the top while its reply grows below it. */
export type Pin = {
  /** Id of the message. */
  id: string;
  /** Space above the message. */
  topMargin: number;
  /** The scroll offset at which the message is near the top; null until measured. */
  offset: number | null;
  /** How much further the list scrolls while the keyboard makes the view smaller. */
  keyboardScroll: number;
  /** Height of all messages. */
  contentEnd: number;
  /** Whether the list stays at the message even when the reply is longer than the view. */
  staysPinned: boolean;
  /** Whether the list hasn't scrolled to the message yet. */
  awaitsScroll: boolean;
  /** When the animated scroll to the message ends. */
  settleAt: number;
  /** Height of the view without the keyboard; 0 if unknown. */
  fullViewport: number;
};

export const scrollingState = () => ({
  /** True if the reader has scrolled away from the end, so that the list must not scroll automatically. */
  detached: createStore(false),
  /** Whether the newest message is in view, or the list follows it. The chat then counts as read. */
  newestInView: createStore(true),
  showScrollButton: createStore(false),

  pin: null as Pin | null,
  /** Height of the empty space below the last message; null if nothing is pinned. */
  pinBlank: createStore<number | null>(null),
  /** The minimum height of the list, which keeps a pinned message in place when a part of the reply collapses. */
  leastListHeight: createStore(0),

  /** False while the list opens and scrolls to its place: it is invisible until then. */
  revealed: createStore(false),

  /** True while an older message is being searched for, to scroll to it. */
  focusing: createStore(false),
  focusRingRowId: createStore<string | null>(null),
  searchHitMark: createStore<{ id: string; query: string } | null>(null),
  /** The message that the reader jumped to. It counts as read, even if the end of the chat isn't visible. */
  seenMessageId: createStore<string | null>(null),
});

export const scrollMeasures = () => ({
  scroll: {
    windowWidth: 0,
    viewportHeight: 0,
    tallestViewport: 0,
    /** How far the list has scrolled because the view shrank after the reader had left the end. */
    resizeScroll: 0,
    contentHeight: 0,
    offset: 0,
    movedAt: 0,
    /** Whether the reader caused the last scroll, and not the app. */
    movedByReader: false,
    isAtEnd: true,
  },
  disclosureAnchor: null as DisclosureAnchor | null,
});
