/*
 * Styles for a row drawn as a card. The `texts` column takes the width that is left, and
 * `minWidth: 0` lets it shrink below its content. `pageCard` is spread last, so its keys win.
 */
import { StyleSheet } from 'react-native';
import { radius } from '@/ui/theme/scales';
import { pageCard, perPalette } from '@/ui/theme/themeStyles';

export const cardRowStyles = perPalette((colors) =>
  StyleSheet.create({
    card: {
      minHeight: 64,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      paddingHorizontal: 14,
      paddingVertical: 10,
      borderRadius: radius.lg,
      ...pageCard(colors),
    },
    texts: { flex: 1, minWidth: 0, gap: 2 },
    line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    title: { flexShrink: 1, fontSize: 16, lineHeight: 22, color: colors.text },
    second: { fontSize: 14, lineHeight: 20, color: colors.textDim },
  }),
);
