import type { DisclosureAnchor } from '@/chat/scrolling/disclosureAnchor';
import { createStore } from '@/lib/store';

/** Keeps a sent message near the top while its reply grows below it. */
export type Pin = {
  id: string;
  margin: number;
  /** The scroll offset that keeps the row there; null until measured. */
  offset: number | null;
  extra: number;
  end: number;
  hold: boolean;
  arm: boolean;
  settleAt: number;
  plan: number;
};

export const scrollingState = () => ({
  /** The reader has scrolled away from the end: the list must not scroll by itself. */
  detached: createStore(false),
  showScrollButton: createStore(false),

  pin: null as Pin | null,
  /** Height of the empty space below the last row; null without a pin. */
  pinBlank: createStore<number | null>(null),
  /** The minimum height of the list, so that a pinned row doesn't jump when a part of the reply collapses. */
  pinReach: createStore(0),

  revealed: createStore(false),

  /** A message is being searched. */
  focusing: createStore(false),
  focusRingRowId: createStore<string | null>(null),
  searchHitMark: createStore<{ id: string; query: string } | null>(null),
  /** The message that a notification has opened. */
  seenMessageId: createStore<string | null>(null),
});

export const scrollMeasures = () => ({
  scroll: {
    windowWidth: 0,
    viewportHeight: 0,
    tallestViewport: 0,
    /** The view's height when the reader left the end. */
    detachViewport: 0,
    contentHeight: 0,
    offset: 0,
    /** When the list last moved, in milliseconds. */
    movedAt: 0,
    /** The reader scrolled, not the app. */
    isReaders: false,
    /** The reader's last scroll ended at the end of the list. */
    isAtEnd: true,
  },
  disclosureAnchor: null as DisclosureAnchor | null,
});
