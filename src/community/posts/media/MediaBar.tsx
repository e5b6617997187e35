/*
 * Lays out an icon, a title, an optional subtitle and one button in a bar. It stands below a
 * picture or, with overPicture, lies across the picture's lower edge. The caller supplies the
 * texts and the action, and the bar itself handles no press but the button's.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

export type MediaAction = { label: string; onPress: () => void };

type MediaBarProps = {
  icon: ReactNode;
  title: string;
  subtitle?: string;
  action: MediaAction;
  overPicture?: boolean;
};

/** Taps outside of the button reach the picture below. */
export function MediaBar({ icon, title, subtitle, action, overPicture = false }: MediaBarProps) {
  const { colors } = useTheme();
  // Over a picture the bar has its own dark, translucent background in any theme, so its colors
  // are fixed too; theme colors could become unreadable there.
  const barColors = overPicture
    ? { text: '#fff', subtitle: '#fff', button: '#fff', label: '#15151A' }
    : { text: colors.text, subtitle: colors.textDim, button: colors.accentSoft, label: colors.text };
  return (
    <View style={[styles.bar, overPicture && styles.overPicture]}>
      <View style={styles.about}>
        {icon}
        <View style={styles.texts}>
          <Text numberOfLines={1} style={[styles.title, { color: barColors.text }]}>
            {title}
          </Text>
          {!!subtitle && (
            <Text numberOfLines={1} style={[styles.subtitle, { color: barColors.subtitle }]}>
              {subtitle}
            </Text>
          )}
        </View>
      </View>
      <Touchable
        hitSlop={{ top: 6, bottom: 6, left: 6, right: 6 }}
        onPress={action.onPress}
        style={[styles.button, { backgroundColor: barColors.button }]}
      >
        <Text numberOfLines={1} style={[styles.label, { color: barColors.label }]}>
          {action.label}
        </Text>
      </Touchable>
    </View>
  );
}

/**
 * The bar's 'box-none' ignores touches on the bar itself but lets its children take them, and
 * 'none' takes the icon and the texts out as well, which leaves the button. Without both, the bar
 * would swallow taps meant for the area underneath. The button is 32 high, and its hitSlop of 6
 * above and below brings the touch height to 44.
 */
const styles = StyleSheet.create({
  bar: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 10,
    overflow: 'hidden',
    pointerEvents: 'box-none',
  },
  overPicture: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    backgroundColor: 'rgba(28,28,32,0.78)',
  },
  about: {
    flex: 1,
    minWidth: 0,
    minHeight: 52,
    paddingVertical: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    pointerEvents: 'none',
  },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  title: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  subtitle: { fontSize: 12, lineHeight: 16 },
  button: {
    minHeight: 32,
    flexShrink: 0,
    paddingHorizontal: 12,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
  },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
