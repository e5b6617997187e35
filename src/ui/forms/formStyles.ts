import { StyleSheet } from 'react-native';
import { radius } from '@/ui/theme/scales';
import { perPalette } from '@/ui/theme/themeStyles';

/**
 * Longer texts scroll inside their field. When a field is taller than the page above the keyboard, Android may
 * leave the tapped line covered.
 */
export const MAX_FIELD_HEIGHT = 260;

export const formStyles = perPalette((colors) =>
  StyleSheet.create({
    caption: { fontSize: 13, color: colors.textDim },
    box: {
      minHeight: 44,
      padding: 12,
      borderRadius: radius.md,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      backgroundColor: colors.surface,
    },
    value: { fontSize: 16, color: colors.text },
  }),
);
