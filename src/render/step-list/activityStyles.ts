import { StyleSheet } from 'react-native';
import { radius, space } from '@/ui/theme/scales';
import { perPalette } from '@/ui/theme/themeStyles';

export const activityStyles = perPalette((colors) =>
  StyleSheet.create({
    /** High enough for a finger, together with the space around the line. */
    line: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: space.sm, paddingVertical: 6 },
    pressed: { opacity: 0.7 },
    label: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: colors.textDim },
    under: { fontSize: 13, lineHeight: 18, color: colors.textDim },
    note: { fontSize: 12, lineHeight: 16, color: colors.textDim },
    heading: { fontSize: 12, lineHeight: 16, fontWeight: '500', color: colors.textDim },
    section: { gap: space.xs },
    details: { gap: space.md, marginLeft: 22, marginTop: 2, marginBottom: space.sm },
    box: {
      borderRadius: radius.sm,
      backgroundColor: colors.surface,
      paddingHorizontal: 10,
      paddingVertical: space.xs,
      overflow: 'hidden',
    },
    rule: { borderLeftWidth: 1, borderLeftColor: colors.borderHi, paddingLeft: space.md },
  }),
);
