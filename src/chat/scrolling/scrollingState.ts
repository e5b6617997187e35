import type { View } from 'react-native';
import { createStore } from '@/lib/store';
import type { RowListHandle } from '@/ui/list/RowList';
import type { DisclosureAnchor } from './disclosureAnchor';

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
  detachViewport: 0,
  /** The list moves by the reader's hand, not by ours. */
  isReadersScroll: false,
  /** The reader's last move ended at the end. */
  isAtEnd: true,
  showScrollButton: createStore(false),

  pin: null as Pin | null,
  pinActive: createStore(false),
  /** Height of the empty space below the last row. */
  pinBlank: createStore(0),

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
export const transcriptViews = () => ({
  list: null as RowListHandle | null,
  transcriptFrame: null as View | null,
  disclosureAnchor: null as DisclosureAnchor | null,
  pinEnd: null as View | null,
  rowViews: new Map<string, View>(),
  viewportHeight: 0,
  tallestViewport: 0,
  contentHeight: 0,
  scrollOffset: 0,
  /** When the list moved last. */
  scrolledAt: 0,
  lastTouchAt: 0,
});
