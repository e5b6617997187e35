import { useEffect, useRef, useState } from 'react';
import { Animated, StyleSheet, View, type ViewStyle } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { PressArea } from '@/ui/controls/PressArea';
import { progressBar } from '@/ui/controls/progressBar';
import { useNativeDriver } from '@/ui/motion';
import { Text } from '@/ui/text/Text';

const FILL_MS = 240;

/** `fill` is the button's colour; while it shows progress, the rest has the colour `track`. */
export type FillButtonColors = {
  fill: string;
  onFill: string;
  track: string;
  onTrack: string;
};

export type FillButtonProps = {
  label: string;
  onPress?: () => void;
  /** From 0 to 1. Turns the button into a progress bar. */
  progress?: number;
  colors: FillButtonColors;
  shape: ViewStyle;
  pressedOpacity: number;
};

export function FillButton({ label, onPress, progress, colors, shape, pressedOpacity }: FillButtonProps) {
  if (progress !== undefined) return <FillBar {...{ label, progress, colors, shape }} />;
  return (
    <PressArea
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityState={{ disabled: !onPress }}
      disabled={!onPress}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        shape,
        { backgroundColor: colors.fill },
        pressed && { opacity: pressedOpacity },
      ]}
    >
      <Label text={label} color={colors.onFill} />
    </PressArea>
  );
}

type FillBarProps = Pick<FillButtonProps, 'label' | 'colors' | 'shape'> & { progress: number };

function FillBar({ label, progress, colors, shape }: FillBarProps) {
  const [width, setWidth] = useState(0);
  const prefersReducedMotion = useReducedMotion();
  const fraction = useRef(new Animated.Value(progress)).current;
  useEffect(() => {
    const animation = Animated.timing(fraction, {
      toValue: progress,
      duration: prefersReducedMotion ? 0 : FILL_MS,
      useNativeDriver,
    });
    animation.start();
    return () => animation.stop();
  }, [fraction, progress, prefersReducedMotion]);

  // The fill slides in from the left and its label moves the other way, so that the label stands still on
  // screen.
  const fillOffset = fraction.interpolate({ inputRange: [0, 1], outputRange: [-width, 0] });
  const labelOffset = fraction.interpolate({ inputRange: [0, 1], outputRange: [width, 0] });
  return (
    <View
      {...progressBar(label, progress * 100)}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={[styles.button, shape, { backgroundColor: colors.track }]}
    >
      <Label text={label} color={colors.onTrack} />
      {width > 0 && (
        <Animated.View
          aria-hidden
          style={[styles.fill, { backgroundColor: colors.fill, transform: [{ translateX: fillOffset }] }]}
        >
          <Animated.View style={[styles.button, shape, { width, transform: [{ translateX: labelOffset }] }]}>
            <Label text={label} color={colors.onFill} />
          </Animated.View>
        </Animated.View>
      )}
    </View>
  );
}

const Label = ({ text, color }: { text: string; color: string }) => (
  <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.85} style={[styles.label, { color }]}>
    {text}
  </Text>
);

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  fill: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
  label: { fontSize: 16, fontWeight: '600', textAlign: 'center' },
});
