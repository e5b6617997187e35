import type { ReactNode } from 'react';
import { Animated, type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { HEADER_HEIGHT } from '@/ui/layout/bannerSpace';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

const SLIDE_DISTANCE = 6;

export const TOP_PILL_GAP = 8;
export const TOP_PILL_IN_MS = 200;
export const TOP_PILL_OUT_MS = 260;

type TopPillProps = {
  /** From 0 to 1. */
  opacity: Animated.Value;
  icon: ReactNode;
  text: string;
  onLayout?: (event: LayoutChangeEvent) => void;
};

/** A short notice below the header. */
export function TopPill({ opacity, icon, text, onLayout }: TopPillProps) {
  const { scheme } = useTheme();
  const { top } = useSafeAreaInsets();
  const isReduced = useReducedMotion();
  const translateY = isReduced
    ? 0
    : opacity.interpolate({ inputRange: [0, 1], outputRange: [-SLIDE_DISTANCE, 0] });
  return (
    <View
      style={[styles.place, { top: top + HEADER_HEIGHT + TOP_PILL_GAP }]}
      accessibilityLiveRegion="polite"
    >
      <Animated.View
        onLayout={onLayout}
        style={[styles.pill, scheme === 'dark' && styles.onDark, { opacity, transform: [{ translateY }] }]}
      >
        {icon}
        <Text numberOfLines={1} style={styles.text}>
          {text}
        </Text>
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    left: space.lg,
    right: space.lg,
    zIndex: 1000,
    alignItems: 'center',
    pointerEvents: 'none',
  },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingHorizontal: space.lg,
    paddingVertical: space.sm,
    borderRadius: radius.pill,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: 'transparent',
    backgroundColor: '#1C1C1E',
  },
  onDark: { backgroundColor: '#3A3A3C', borderColor: 'rgba(255,255,255,0.2)' },
  text: { color: '#FFFFFF', fontSize: 13, fontWeight: '600', flexShrink: 1 },
});
