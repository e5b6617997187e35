import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { Animated, Easing, Platform, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { COMPOSER_MIN_HEIGHT } from '@/composer/input/composerHeight';
import { useReducedMotion } from '@/platform/screen/reducedMotion';

const FOLD_MS = 180;

type ComposerDraftBodyProps = { hidden: boolean; style?: StyleProp<ViewStyle>; children: ReactNode };

/** Folds down to the height of a single line while `hidden`, for instance while the composer records speech. */
export function ComposerDraftBody({ hidden, style, children }: ComposerDraftBodyProps) {
  const reducedMotion = useReducedMotion();
  const [height] = useState(() => new Animated.Value(COMPOSER_MIN_HEIGHT));
  /** While folded or animated, the body has the animated height instead of its natural one. */
  const [usesAnimatedHeight, setUsesAnimatedHeight] = useState(hidden);
  const naturalHeight = useRef(COMPOSER_MIN_HEIGHT);
  const wasHidden = useRef(hidden);

  const animate = useEffectEvent(() => {
    // If the direction changes during the animation, the animation continues from the current height.
    if (!usesAnimatedHeight) height.setValue(naturalHeight.current);
    setUsesAnimatedHeight(true);
    Animated.timing(height, {
      toValue: hidden ? COMPOSER_MIN_HEIGHT : naturalHeight.current,
      duration: reducedMotion ? 0 : FOLD_MS,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: false,
    }).start(({ finished }) => {
      if (finished && !hidden) setUsesAnimatedHeight(false);
    });
  });
  useEffect(() => {
    if (hidden === wasHidden.current) return;
    wasHidden.current = hidden;
    animate();
  }, [hidden]);

  return (
    <Animated.View
      aria-hidden={hidden}
      accessibilityElementsHidden={hidden}
      importantForAccessibility={hidden ? 'no-hide-descendants' : 'auto'}
      pointerEvents={hidden ? 'none' : 'auto'}
      onLayout={({ nativeEvent }) => {
        if (!usesAnimatedHeight && !hidden)
          naturalHeight.current = Math.max(COMPOSER_MIN_HEIGHT, nativeEvent.layout.height);
      }}
      style={[
        styles.body,
        style,
        hidden && styles.hidden,
        usesAnimatedHeight && [styles.clipped, { height }],
      ]}
    >
      {children}
    </Animated.View>
  );
}

// In browsers, the Tab key would otherwise reach the hidden controls.
const unreachableByTab = Platform.OS === 'web' && { visibility: 'hidden' };

const styles = StyleSheet.create({
  body: { flexShrink: 1 },
  hidden: { opacity: 0, ...unreachableByTab },
  clipped: { overflow: 'hidden' },
});
