import { useMemo } from 'react';
import { useWindowDimensions, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSidebar } from './sidebar';
import { PAGE_WIDTH, SIDEBAR_WIDTH } from './windowSizes';

export function useContentWidth(): number {
  const { width } = useWindowDimensions();
  const { left, right } = useSafeAreaInsets();
  const docked = useSidebar() === 'docked';
  return width - (docked ? SIDEBAR_WIDTH : 0) - left - right;
}

/** Centres the content of a page in a column of limited width. Undefined in narrow windows. */
export function useColumn(maxWidth: number = PAGE_WIDTH): ViewStyle | undefined {
  const wide = useContentWidth() > maxWidth;
  return useMemo(
    () => (wide ? { width: '100%', maxWidth, alignSelf: 'center' } : undefined),
    [wide, maxWidth],
  );
}
