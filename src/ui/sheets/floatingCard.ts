import { useEffect, useState } from 'react';
import { Animated, Easing, type ModalProps, StyleSheet, useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import type { SheetFrame } from '@/ui/layout/sheetFrame';
import { useNativeDriver } from '@/ui/motion';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { perPalette } from '@/ui/theme/themeStyles';

export const CARD_GAP = 10;
export const CARD_MAX_WIDTH = 440;
const ENTRY_DISTANCE = 16;
const ENTRY_MS = 210;

export const CARD_ORIENTATIONS: NonNullable<ModalProps['supportedOrientations']> = [
  'portrait',
  'portrait-upside-down',
  'landscape',
  'landscape-left',
  'landscape-right',
];

export function useFloatingCardWidth(frame: SheetFrame): number {
  const { width } = useWindowDimensions();
  const { left, right } = useSafeAreaInsets();
  if (frame.floating) return frame.width;
  return Math.max(0, Math.min(width - Math.max(left, CARD_GAP) - Math.max(right, CARD_GAP), CARD_MAX_WIDTH));
}

export function useFloatingCardMaxHeight(): number {
  const { height } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  return Math.max(0, height - top - Math.max(bottom, CARD_GAP) - 16);
}

export function useFloatingCard(frame: SheetFrame, visible: boolean, { followsKeyboard = true } = {}) {
  const { colors } = useTheme();
  const { left, right, bottom } = useSafeAreaInsets();
  const width = useFloatingCardWidth(frame);
  const overKeyboard = useKeyboardVisible() && followsKeyboard;
  const translateY = useEntrySlide(visible);
  const place = frame.floating
    ? frame.card
    : {
        width,
        marginLeft: Math.max(left, CARD_GAP),
        marginRight: Math.max(right, CARD_GAP),
        marginBottom: overKeyboard ? CARD_GAP : Math.max(bottom, CARD_GAP),
      };
  return [cardLook(colors), place, { transform: [{ translateY }] }];
}

function useEntrySlide(visible: boolean) {
  const reducedMotion = useReducedMotion();
  const [entry] = useState(() => new Animated.Value(1));
  const [offset] = useState(() =>
    entry.interpolate({ inputRange: [0, 1], outputRange: [ENTRY_DISTANCE, 0] }),
  );
  useEffect(() => {
    if (!visible) return;
    entry.setValue(reducedMotion ? 1 : 0);
    if (reducedMotion) return;
    const slide = Animated.timing(entry, {
      toValue: 1,
      duration: ENTRY_MS,
      easing: Easing.out(Easing.cubic),
      useNativeDriver,
    });
    slide.start();
    return slide.stop;
  }, [visible, reducedMotion, entry]);
  return offset;
}

const cardLook = perPalette((colors) => ({
  alignSelf: 'center' as const,
  borderRadius: radius.xl,
  borderWidth: StyleSheet.hairlineWidth,
  borderColor: colors.border,
  backgroundColor: colors.surface,
  boxShadow: colors.scheme === 'light' ? '0 8px 24px rgba(0,0,0,0.12)' : undefined,
}));
