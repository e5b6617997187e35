/*
 * Holds the styles for the login form's bordered fields, rows and text links, written as a
 * function of the palette's colors so that borders, backgrounds and dimmed text follow the theme.
 */
import { StyleSheet } from 'react-native';
import { radius } from '@/ui/theme/scales';
import { perPalette } from '@/ui/theme/themeStyles';

export const loginStyles = perPalette((colors) =>
  StyleSheet.create({
    field: {
      minHeight: 50,
      marginBottom: 12,
      paddingHorizontal: 14,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.bg,
    },
    row: { flexDirection: 'row', gap: 10 },
    grow: { flex: 1 },
    link: { minHeight: 44, alignItems: 'center', justifyContent: 'center' },
    linkText: { color: colors.textDim, fontSize: 14, textAlign: 'center' },
  }),
);
