/*
 * Builds the text, row, chip and tile styles that cards share from the colours of a palette, so
 * components call `cardStyles` with the theme's current colours instead of importing fixed styles.
 */
import { StyleSheet } from 'react-native';
import { radius, space } from '@/ui/theme/scales';
import { perPalette } from '@/ui/theme/themeStyles';

/**
 * `texts` has `flex: 1` to take the width that a fixed 40-point `tile` leaves in a `row`. `chip`
 * and `inner` hide their overflow, so that their content is cut at the rounded corners.
 */
export const cardStyles = perPalette((colors) =>
  StyleSheet.create({
    body: { padding: space.md, gap: space.xs },
    row: { padding: space.md, flexDirection: 'row', alignItems: 'center', gap: space.md },
    texts: { flex: 1, minWidth: 0, gap: 2 },
    title: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: colors.text },
    line: { fontSize: 14, lineHeight: 20, color: colors.textDim },
    caption: { fontSize: 12, lineHeight: 16, color: colors.textDim },
    value: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: colors.text },
    chip: {
      alignSelf: 'flex-start',
      paddingHorizontal: space.sm,
      paddingVertical: 2,
      borderRadius: radius.sm,
      overflow: 'hidden',
      backgroundColor: colors.surfaceHi,
      fontSize: 12,
      lineHeight: 16,
      color: colors.menuSecondary,
    },
    rule: { height: StyleSheet.hairlineWidth, backgroundColor: colors.border },
    tile: {
      width: 40,
      height: 40,
      borderRadius: 10,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: colors.surfaceHi,
    },
    inner: { borderRadius: radius.sm, overflow: 'hidden' },
  }),
);
