import { useEffect, useRef } from 'react';
import type { LayoutChangeEvent, LayoutRectangle, NativeScrollEvent, ScrollView } from 'react-native';

const MARGIN = 12;

/**
 * Scrolls a horizontal row of tabs to the selected one. `fade` is the width that a fade hides at the row's
 * end.
 */
export function useTabInView(value: string, fade = 0) {
  const row = useRef<ScrollView>(null);
  const viewport = useRef({ offset: 0, width: 0 }).current;
  const tabLayouts = useRef(new Map<string, LayoutRectangle>()).current;
  useEffect(() => {
    const tab = tabLayouts.get(value);
    const visibleWidth = viewport.width - fade;
    if (!tab || visibleWidth <= 0) return;
    const isInView = tab.x >= viewport.offset && tab.x + tab.width <= viewport.offset + visibleWidth;
    if (!isInView) row.current?.scrollTo({ x: Math.max(0, tab.x - MARGIN), animated: true });
  }, [value, fade, viewport, tabLayouts]);
  return {
    rowProps: {
      ref: row,
      scrollEventThrottle: 16,
      onScroll: ({ nativeEvent }: { nativeEvent: NativeScrollEvent }) => {
        viewport.offset = nativeEvent.contentOffset.x;
      },
      onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
        viewport.width = nativeEvent.layout.width;
      },
    },
    /** `onLayout` of the tab with this key. */
    tabOnLayout:
      (key: string) =>
      ({ nativeEvent }: LayoutChangeEvent) =>
        void tabLayouts.set(key, nativeEvent.layout),
  };
}
