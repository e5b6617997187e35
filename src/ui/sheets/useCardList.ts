import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type LayoutChangeEvent, type ScrollView, useWindowDimensions } from 'react-native';
import { cardListCap, cardListHeight, type RowPlace, scrollToRow } from './cardListHeight';

const FLASH_AFTER_MS = 350;

const unmeasured = () => ({
  rows: new Map<string, RowPlace>(),
  viewport: 0,
  content: 0,
  hasScrolledToSelected: false,
});

/**
 * Sizes a scrolling list in a card so that the list ends in the middle of a row, and scrolls to the selected
 * row. Pass `ref`, `maxHeight`, `onLayout` and `onContentSizeChange` to the scroll view, and `rowLayout(key)`
 * to each row.
 */
export function useCardList(open: boolean, rowHeight: number, selectedKey = '') {
  const { height: windowHeight } = useWindowDimensions();
  const cap = cardListCap(rowHeight, windowHeight);
  const ref = useRef<ScrollView>(null);
  const list = useRef(unmeasured());
  const flashTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [maxHeight, setMaxHeight] = useState<number | null>(null);

  useLayoutEffect(() => {
    if (open) list.current = unmeasured();
    return () => clearTimeout(flashTimer.current);
  }, [open]);

  const fitHeight = useCallback(() => {
    const { content, rows } = list.current;
    if (!content) return;
    const height = cardListHeight(content, cap, rowHeight, rows.values());
    setMaxHeight((last) => (last !== null && Math.abs(last - height) < 1 ? last : height));
  }, [cap, rowHeight]);
  useEffect(fitHeight, [fitHeight]);

  const showSelected = () => {
    const { viewport, content, rows, hasScrolledToSelected } = list.current;
    const row = rows.get(selectedKey);
    if (hasScrolledToSelected || !viewport || !content || (selectedKey && !row)) return;
    list.current.hasScrolledToSelected = true;
    const y = row ? scrollToRow(row, viewport, content) : null;
    if (y !== null) ref.current?.scrollTo({ y, animated: false });
    if (content > viewport + 1)
      flashTimer.current = setTimeout(() => ref.current?.flashScrollIndicators(), FLASH_AFTER_MS);
  };

  return {
    ref,
    maxHeight: maxHeight ?? cap,
    onLayout({ nativeEvent }: LayoutChangeEvent) {
      list.current.viewport = nativeEvent.layout.height;
      showSelected();
    },
    onContentSizeChange(_width: number, height: number) {
      list.current.content = height;
      fitHeight();
      showSelected();
    },
    rowLayout: (key: string) => (event: LayoutChangeEvent) => {
      const { y, height } = event.nativeEvent.layout;
      list.current.rows.set(key, { y, height });
      fitHeight();
      showSelected();
    },
  };
}
