/*
 * Builds the styles for the list's content area, its fold line, and rows with texts and a round
 * dismiss button. The sheet depends on the palette, so callers pass the current theme colors and
 * get the matching styles. Secondary texts share `textDim`, while titles use the full text color.
 */
import { StyleSheet } from 'react-native';
import { radius } from '@/ui/theme/scales';
import { pageCard, perPalette } from '@/ui/theme/themeStyles';
import { routineSurfaces } from '../routineColors';

export const todayListStyles = perPalette((colors) => {
  // Only the chip surface is needed here, as the background of the dismiss button; rows take their
  // surface from `pageCard`.
  const { chip } = routineSurfaces(colors);
  return StyleSheet.create({
    content: { flexGrow: 1, paddingHorizontal: 16, paddingTop: 8, gap: 8 },
    section: {
      marginTop: 16,
      marginHorizontal: 4,
      fontSize: 14,
      lineHeight: 20,
      fontWeight: '600',
      color: colors.textDim,
    },
    fold: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6, paddingHorizontal: 4 },
    foldText: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: colors.textDim },
    row: {
      minHeight: 68,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      paddingVertical: 12,
      paddingHorizontal: 16,
      borderRadius: radius.xl,
      ...pageCard(colors),
    },
    texts: { flex: 1, minWidth: 0, gap: 2 },
    title: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: colors.text },
    line: { fontSize: 14, lineHeight: 20, color: colors.textDim },
    meta: { fontSize: 12, lineHeight: 16, color: colors.textDim },
    dismiss: {
      width: 28,
      height: 28,
      borderRadius: 14,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: chip,
    },
  });
});
