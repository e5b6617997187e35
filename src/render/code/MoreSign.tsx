import type { ComponentProps } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { blockColours } from './highlightColours';

/** What is seen of some code: how far it was moved to the side, and how much of it fits. */
export type CodeSight = { left: Animated.Value; width: number };

export type RowPlace = { y: number; width: number; height: number };

export const CODE_PADDING = 10;
const SIGN_WIDTH = 20;

type MoreSignProps = { sight: CodeSight; row: RowPlace };

/** At the edge, as long as the end of a row lies behind it. */
export function MoreBeside({ sight, row }: MoreSignProps) {
  const end = CODE_PADDING + row.width - sight.width;
  const opacity = sight.left.interpolate({
    inputRange: [end - 1, end],
    outputRange: [1, 0],
    extrapolate: 'clamp',
  });
  const place = { top: row.y, height: row.height, left: sight.width - CODE_PADDING - SIGN_WIDTH };
  return (
    end > 0 && <Sign style={[styles.beside, place, { opacity, transform: [{ translateX: sight.left }] }]} />
  );
}

export const MoreBelow = () => <Sign style={styles.below} />;

function Sign({ style }: Pick<ComponentProps<typeof Animated.View>, 'style'>) {
  const look = blockColours[useTheme().scheme];
  return (
    <Animated.View
      pointerEvents="none"
      importantForAccessibility="no-hide-descendants"
      style={[styles.sign, { backgroundColor: look.header }, style]}
    >
      <Text style={[styles.dots, { color: look.label }]}>…</Text>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  sign: { position: 'absolute', alignItems: 'center', justifyContent: 'center' },
  beside: { width: SIGN_WIDTH },
  below: { left: 0, right: 0, bottom: 0, height: 12 },
  dots: { fontSize: 12, lineHeight: 12 },
});
