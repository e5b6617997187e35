import type { ReactElement, Ref } from 'react';
import type { StyleProp, View, ViewStyle } from 'react-native';

/** Lengths in px, measured from the top of the content. */
export type ScrollMetrics = { offset: number; content: number; viewport: number };

export type RowListHandle = {
  scrollTo(offset: number, animated?: boolean): void;
  /**
   * Also to a row that was never laid out. `position`: 0 brings it to the top, 0.5 to the middle. False when the
   * list doesn't have it.
   */
  scrollToRow(key: string, position: number): boolean;
  /** What scrolls, to measure rows against. */
  content(): View | null;
};

export type RowListProps<Row> = {
  ref?: Ref<RowListHandle>;
  /** In reading order. A row that stays the same record isn't drawn again. */
  rows: readonly Row[];
  keyOf(row: Row): string;
  /** Must stay the same function. */
  renderRow(row: Row): ReactElement;
  /** On phones: rows drawn at once, from the top. Readers may stand at them when older ones come in. */
  initialRows: number;
  footer?: ReactElement | false;
  /** On phones: a focused field or text is brought into view. */
  scrollsToFocus?: boolean;
  /** Of all that scrolls. */
  leastHeight?: number;
  /** Lays the rows out in a column. */
  column?: StyleProp<ViewStyle>;
  onScroll(metrics: ScrollMetrics): void;
  onViewportHeight(height: number): void;
  /** In browsers before it is painted. */
  onContentHeight(height: number): void;
  /** The reader begins to scroll, by whatever means, and has come to rest. */
  onDragStart(): void;
  onScrollSettled(metrics: ScrollMetrics): void;
};
