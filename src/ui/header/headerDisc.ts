import { StyleSheet, type ViewStyle } from 'react-native';
import type { ThemeColors } from '@/ui/theme/palettes';
import { perPalette } from '@/ui/theme/themeStyles';

export const discColors = (colors: ThemeColors) => ({
  backgroundColor: colors.scheme === 'dark' ? colors.surface : colors.bg,
  borderColor: colors.border,
});

/** Border, shadow and colors of the round buttons in headers, also for other controls above a page. */
export const floatingLook = perPalette(
  (colors): ViewStyle => ({
    borderWidth: StyleSheet.hairlineWidth,
    boxShadow: '0 2px 8px rgba(0,0,0,0.07)',
    ...discColors(colors),
  }),
);

export const headerDisc = perPalette(
  (colors): ViewStyle => ({
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    ...floatingLook(colors),
  }),
);
