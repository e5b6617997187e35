import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { useTheme } from '@/ui/theme/ThemeProvider';

type CardFrameProps = {
  /** The whole card is one button. */
  onPress?: () => void;
  onLongPress?: () => void;
  accessibilityLabel?: string;
  /** Width and place; the look is the same for all cards. */
  style?: StyleProp<ViewStyle>;
  /** Has buttons of its own; a press beside them is one on the card. */
  foot?: ReactNode;
  children: ReactNode;
};

export const LONG_PRESS_MS = 400;

/** The outline of every card in a reply. What stands in it brings its own padding, `cardStyles.body` as a rule. */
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
  const press = { onPress, onLongPress, delayLongPress: LONG_PRESS_MS };
  const button = (
    <Touchable {...press} accessibilityLabel={accessibilityLabel} style={!foot && look}>
      {children}
    </Touchable>
  );
  if (!foot) return button;
  return (
    <Pressable {...press} accessible={false} tabIndex={-1} style={look}>
      {button}
      {foot}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  frame: { maxWidth: 680, padding: 0, overflow: 'hidden' },
});
