/*
 * Puts a dialog's content on an animated card over a dimmed backdrop, inside a modal that avoids
 * the keyboard. The frame from the caller places the card, while the floating card hooks supply
 * its moving style and maximum height. The measured height of the card is handed to the toasts, so
 * that they can sit above it.
 */
import { type ReactNode, type RefObject, useState } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { SheetFrame } from '@/ui/layout/sheetFrame';
import { ToastsAboveCard } from '@/ui/notices/toastOffset';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { Backdrop } from './Backdrop';
import { CARD_GAP, CARD_ORIENTATIONS, useFloatingCard, useFloatingCardMaxHeight } from './floatingCard';
import { KeyboardModal } from './KeyboardModal';
import { useFirstFocus } from './useFirstFocus';

type DialogCardProps = {
  visible: boolean;
  /**
   * Called for the back button, a tap beside the card and the escape gesture of screen readers.
   * The card doesn't hide itself: the parent has to clear `visible`. `needsAnswer` turns off the
   * tap only.
   */
  onClose: () => void;
  frame: SheetFrame;
  /** Name for screen readers, if the card has no heading. */
  label?: string;
  firstFocus?: RefObject<{ focus(): void } | null>;
  /** A tap beside the dialog doesn't close it. */
  needsAnswer?: boolean;
  /** Set to false if the keyboard closes while the card opens: the card would move with the keyboard. */
  followsKeyboard?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

export function DialogCard({
  visible,
  onClose,
  frame,
  label,
  firstFocus,
  needsAnswer = false,
  followsKeyboard,
  style,
  children,
}: DialogCardProps) {
  const { colors } = useTheme();
  const card = useFloatingCard(frame, visible, { followsKeyboard });
  const maxHeight = useFloatingCardMaxHeight();
  // Stays 0 until the first layout, then follows each change of the card's size.
  const [height, setHeight] = useState(0);
  // Runs when the modal reports that it is shown, not on mount, when there may be nothing to focus
  // yet.
  const onShow = useFirstFocus(firstFocus);

  return (
    <KeyboardModal
      visible={visible}
      transparent
      animationType="fade"
      supportedOrientations={CARD_ORIENTATIONS}
      accessibilityLabel={label}
      onRequestClose={onClose}
      onShow={onShow}
    >
      <View style={[styles.holder, frame.holder]}>
        <Backdrop onPress={needsAnswer ? () => {} : onClose} color={colors.scrim} />
        <ToastsAboveCard isFloating={frame.floating} height={height} gap={CARD_GAP} />
        <Animated.View
          onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
          accessibilityViewIsModal
          onAccessibilityEscape={onClose}
          style={[card, styles.card, { maxHeight }, style]}
        >
          {children}
        </Animated.View>
      </View>
    </KeyboardModal>
  );
}

/**
 * The card sits at the bottom unless `frame.holder` overrides it. `flexShrink` lets it get lower
 * than its content when the holder has less room.
 */
const styles = StyleSheet.create({
  holder: { flex: 1, justifyContent: 'flex-end' },
  card: { flexShrink: 1, paddingTop: 22, paddingHorizontal: 20, paddingBottom: 16 },
});
