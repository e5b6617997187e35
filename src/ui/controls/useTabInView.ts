import { useEffect, useRef } from 'react';
import type { LayoutChangeEvent, LayoutRectangle, NativeScrollEvent, ScrollView } from 'react-native';

const MARGIN = 12;

/**
 * Scrolls a horizontal row of tabs to the selected one. `fade` is the width that a fade hides at the row's
 * end.
 */
export function useTabInView(value: string, fade = 0) {
  const row = useRef<ScrollView>(null);
  const seen = useRef({ from: 0, width: 0 }).current;
  const places = useRef(new Map<string, LayoutRectangle>()).current;
  useEffect(() => {
    const place = places.get(value);
    const width = seen.width - fade;
    if (!place || width <= 0 || (place.x >= seen.from && place.x + place.width <= seen.from + width)) return;
    row.current?.scrollTo({ x: Math.max(0, place.x - MARGIN), animated: true });
  }, [value, fade, seen, places]);
  return {
    rowProps: {
      ref: row,
      scrollEventThrottle: 16,
      onScroll: ({ nativeEvent }: { nativeEvent: NativeScrollEvent }) => {
        seen.from = nativeEvent.contentOffset.x;
      },
      onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
        seen.width = nativeEvent.layout.width;
      },
    },
    placeOf:
      (key: string) =>
      ({ nativeEvent }: LayoutChangeEvent) =>
        void places.set(key, nativeEvent.layout),
  };
}
