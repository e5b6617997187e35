import { type ReactNode, useEffect, useRef, useState } from 'react';
import { Animated, Easing, Platform, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { COMPOSER_MIN_HEIGHT } from '@/composer/input/composerHeight';
import { useReducedMotion } from '@/platform/screen/reducedMotion';

const FOLD_MS = 180;
const FOLDED = COMPOSER_MIN_HEIGHT;

type ComposerDraftBodyProps = { hidden: boolean; style?: StyleProp<ViewStyle>; children: ReactNode };

export function ComposerDraftBody({ hidden, style, children }: ComposerDraftBodyProps) {
  const reducedMotion = useReducedMotion();
  const [height] = useState(() => new Animated.Value(FOLDED));
  const [clipping, setClipping] = useState(hidden);
  const clips = useRef(hidden);
  const natural = useRef(0);
  const acted = useRef(hidden);
  const calm = useRef(reducedMotion);
  calm.current = reducedMotion;

  useEffect(() => {
    if (acted.current === hidden) return;
    acted.current = hidden;
    const full = Math.max(FOLDED, natural.current);
    const clip = (on: boolean) => {
      clips.current = on;
      setClipping(on);
    };
    // If the direction changes during the animation, the animation continues from the current height.
    if (hidden && !clips.current) height.setValue(full);
    clip(true);
    Animated.timing(height, {
      toValue: hidden ? FOLDED : full,
      duration: calm.current ? 0 : FOLD_MS,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: false,
    }).start(({ finished }) => {
      if (finished && !hidden) clip(false);
    });
  }, [hidden, height]);

  return (
    <Animated.View
      aria-hidden={hidden}
      accessibilityElementsHidden={hidden}
      importantForAccessibility={hidden ? 'no-hide-descendants' : 'auto'}
      pointerEvents={hidden ? 'none' : 'auto'}
      onLayout={({ nativeEvent }) => {
        if (!clipping && !hidden) natural.current = nativeEvent.layout.height;
      }}
      style={[styles.body, style, hidden && styles.hidden, clipping && [styles.clipped, { height }]]}
    >
      {children}
    </Animated.View>
  );
}

// Keeps the Tab key from reaching the hidden controls in browsers.
const outOfReach = Platform.OS === 'web' && { visibility: 'hidden' };

const styles = StyleSheet.create({
  body: { flexShrink: 1 },
  hidden: { opacity: 0, ...outOfReach },
  clipped: { overflow: 'hidden' },
});
