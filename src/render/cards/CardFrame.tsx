import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { useTheme } from '@/ui/theme/ThemeProvider';

type CardFrameProps = {
  onPress?: () => void;
  onLongPress?: () => void;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
  /** Buttons in here take their own presses; a press beside them presses the card. */
  foot?: ReactNode;
  children: ReactNode;
};

export const LONG_PRESS_MS = 400;

/** The outline of every card in a reply. Content brings its own padding, usually `cardStyles.body`. */
export function CardFrame({
  onPress,
  onLongPress,
  accessibilityLabel,
  style,
  foot,
  children,
}: CardFrameProps) {
  const { ui } = useTheme();
  const look = [ui.card, styles.frame, style];
  if (!onPress && !onLongPress) {
    return (
      <View role={accessibilityLabel ? 'group' : undefined} aria-label={accessibilityLabel} style={look}>
        {children}
        {foot}
      </View>
    );
  }
  const pressHandlers = { onPress, onLongPress, delayLongPress: LONG_PRESS_MS };
  const button = (
    <Touchable {...pressHandlers} accessibilityLabel={accessibilityLabel} style={!foot && look}>
      {children}
    </Touchable>
  );
  if (!foot) return button;
  return (
    <Pressable {...pressHandlers} accessible={false} tabIndex={-1} style={look}>
      {button}
      {foot}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  frame: { maxWidth: 680, padding: 0, overflow: 'hidden' },
});
