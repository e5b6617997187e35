import type { DisclosureAnchor } from '@/chat/scrolling/disclosureAnchor';
import { createStore } from '@/lib/store';

/** A sent message is kept near the top while its reply grows below it. */
export type Pin = {
  id: string;
  margin: number;
  /** Where the list has to stand; null until it was measured. */
  offset: number | null;
  extra: number;
  end: number;
  hold: boolean;
  arm: boolean;
  settleAt: number;
  plan: number;
};

export const scrollingState = () => ({
  /** The reader has left the end: nothing may move under them. */
  detached: createStore(false),
  showScrollButton: createStore(false),

  pin: null as Pin | null,
  /** Height of the empty space below the last row; null without a pin. */
  pinBlank: createStore<number | null>(null),
  /** So high the list stays at least, however much of a reply folds: else the pinned row would jump down for a moment. */
  pinReach: createStore(0),

  /** Faded in once its rows have found their places. */
  revealed: createStore(false),

  /** A message is being looked for. */
  focusing: createStore(false),
  focusRingRowId: createStore<string | null>(null),
  searchHitMark: createStore<{ id: string; query: string } | null>(null),
  /** The message that a notice led to. */
  seenMessageId: createStore<string | null>(null),
});

/** What is measured of the list on screen. */
export const scrollMeasures = () => ({
  scroll: {
    windowWidth: 0,
    viewportHeight: 0,
    tallestViewport: 0,
    /** As it was when the reader left the end. */
    detachViewport: 0,
    contentHeight: 0,
    offset: 0,
    /** When the list moved last. */
    movedAt: 0,
    /** By the reader's hand, not by ours. */
    isReaders: false,
    /** The reader's last move ended at the end. */
    isAtEnd: true,
  },
  disclosureAnchor: null as DisclosureAnchor | null,
});
