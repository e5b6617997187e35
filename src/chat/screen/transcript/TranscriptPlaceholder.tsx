import { useEffect, useState } from 'react';
import { Animated, Easing, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { useNativeDriver } from '@/ui/motion';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Invisible for the first 80 ms, because most chats load faster. */
const APPEARING = { inputRange: [0, 4 / 13, 7 / 13, 10 / 13, 1], outputRange: [0, 0, 0.56, 0.89, 1] };
const APPEARS_MS = 260;
const PULSE_MS = 1800;

const EIGHTHS = Array.from({ length: 9 }, (_, index) => index / 8);
/** The opacity of the bars follows a cosine wave between 0.5 and 1. */
const PULSE = {
  inputRange: EIGHTHS,
  outputRange: EIGHTHS.map((part) => 0.75 + 0.25 * Math.cos(2 * Math.PI * part)),
};

/** Grey bars in place of messages, with their widths. */
const TURNS = [
  { question: '56%', reply: ['94%', '100%', '86%', '58%'] },
  { question: '38%', reply: ['100%', '90%', '96%', '72%', '44%'] },
] as const;

type PlaceholderProps = {
  /** The placeholder fades out while the rows fade in. */
  rowsOpacity: Animated.Value;
  coversRows: boolean;
  column: StyleProp<ViewStyle>;
};

export function TranscriptPlaceholder({ rowsOpacity, coversRows, column }: PlaceholderProps) {
  const { colors } = useTheme();
  const hasReducedMotion = useReducedMotion();
  const [[progress, pulse]] = useState(() => [new Animated.Value(0), new Animated.Value(0)] as const);

  useEffect(() => {
    const appearing = Animated.timing(progress, {
      toValue: 1,
      duration: APPEARS_MS,
      easing: Easing.linear,
      useNativeDriver,
    });
    appearing.start();
    return () => appearing.stop();
  }, [progress]);
  useEffect(() => {
    if (hasReducedMotion) return pulse.setValue(0);
    const beat = Animated.timing(pulse, {
      toValue: 1,
      duration: PULSE_MS,
      easing: Easing.linear,
      useNativeDriver,
    });
    const beats = Animated.loop(beat);
    beats.start();
    return () => beats.stop();
  }, [pulse, hasReducedMotion]);

  const opacity = progress.interpolate(APPEARING);
  const fadeOut = rowsOpacity.interpolate({ inputRange: [0, 1], outputRange: [1, 0] });
  const bar = { backgroundColor: colors.surfaceAlt };
  return (
    <Animated.View
      testID="chat-transcript-placeholder"
      pointerEvents="none"
      accessibilityElementsHidden
      importantForAccessibility="no-hide-descendants"
      aria-hidden
      style={[styles.layer, { opacity: coversRows ? Animated.multiply(opacity, fadeOut) : opacity }]}
    >
      <Animated.View style={[styles.turns, column, { opacity: pulse.interpolate(PULSE) }]}>
        {TURNS.map(({ question, reply }) => (
          <View key={question} style={styles.turn}>
            <View style={[styles.question, bar, { width: question }]} />
            <View style={styles.reply}>
              {reply.map((width) => (
                <View key={width} style={[styles.line, bar, { width }]} />
              ))}
            </View>
          </View>
        ))}
      </Animated.View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
  turns: { paddingHorizontal: space.lg, paddingTop: space.lg, gap: space.lg },
  turn: { gap: space.lg },
  question: { alignSelf: 'flex-end', height: 41, borderRadius: 14 },
  reply: { gap: 13, paddingVertical: 6 },
  line: { height: 12, borderRadius: 6 },
});
