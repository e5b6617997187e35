import MaskedView from '@react-native-masked-view/masked-view';
import { LinearGradient } from 'expo-linear-gradient';
import { useMemo, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useLoop } from '../motion';
import {
  BAND_MIN_WIDTH,
  BAND_SHARE,
  CROSSING,
  CYCLE_MS,
  restingColor,
  type ShimmerTextProps,
} from './shimmer';
import { Text } from './Text';

export function ShimmerText({ children, style, numberOfLines = 1 }: ShimmerTextProps) {
  const { colors } = useTheme();
  const [width, setWidth] = useState(0);
  const text = { numberOfLines, children };

  if (useReducedMotion()) return <Text {...text} style={[style, styles.text, { color: colors.textDim }]} />;
  return (
    <MaskedView
      accessibilityRole="text"
      accessibilityLabel={children}
      style={styles.text}
      maskElement={<Text {...text} style={[style, styles.mask]} />}
    >
      <View
        style={{ backgroundColor: restingColor(colors) }}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      >
        <Text {...text} style={[style, styles.sizing]} />
        {width > 0 && <Band width={width} resting={restingColor(colors)} bright={colors.text} />}
      </View>
    </MaskedView>
  );
}

function Band({ width, resting, bright }: { width: number; resting: string; bright: string }) {
  const band = Math.max(BAND_MIN_WIDTH, width * BAND_SHARE);
  const progress = useLoop(CYCLE_MS);
  const sweep = useMemo(() => {
    const path = { inputRange: [0, CROSSING, 1], outputRange: [-band, width, width] };
    return { transform: [{ translateX: progress.interpolate(path) }] };
  }, [progress, band, width]);
  return (
    <Animated.View style={[styles.band, { width: band }, sweep]}>
      <LinearGradient
        colors={[resting, bright, resting]}
        start={[0, 0]}
        end={[1, 0]}
        style={styles.gradient}
      />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  text: { flexShrink: 1 },
  mask: { color: '#000' },
  sizing: { opacity: 0 },
  band: { position: 'absolute', left: 0, top: 0, bottom: 0 },
  gradient: { flex: 1 },
});
