import { useMemo } from 'react';
import { useWindowDimensions, type ViewStyle } from 'react-native';
import { radius, space } from '@/ui/theme/scales';
import { isTabletWindow, SHEET_WIDTH } from './windowSizes';

export type SheetFrame =
  | { floating: false; width: 0; holder?: undefined; card?: undefined }
  | {
      floating: true;
      width: number;
      holder: ViewStyle;
      card: ViewStyle;
    };

const AT_BOTTOM: SheetFrame = { floating: false, width: 0 };

/** Phones show a sheet at the bottom of the window, tablets as a card in the middle. */
export function useSheetFrame(maxWidth: number = SHEET_WIDTH): SheetFrame {
  const window = useWindowDimensions();
  const floating = isTabletWindow(window.width, window.height);
  const width = Math.min(maxWidth, window.width - 2 * space.xl);
  return useMemo(
    () =>
      floating
        ? {
            floating,
            width,
            holder: { alignItems: 'center', justifyContent: 'center', padding: space.xl },
            card: { width, borderRadius: radius.xl, paddingBottom: 18, marginBottom: 0 },
          }
        : AT_BOTTOM,
    [floating, width],
  );
}
