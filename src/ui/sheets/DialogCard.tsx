import { type ReactNode, type RefObject, useState } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { SheetFrame } from '@/ui/layout/sheetFrame';
import { NoticesAboveCard } from '@/ui/notices/noticeFoot';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { Backdrop } from './Backdrop';
import { CARD_GAP, CARD_ORIENTATIONS, useFloatingCard, useFloatingCardMaxHeight } from './floatingCard';
import { KeyboardModal } from './KeyboardModal';
import { useFirstFocus } from './useFirstFocus';

type DialogCardProps = {
  visible: boolean;
  onClose: () => void;
  frame: SheetFrame;
  /** Its name for screen readers, where no heading tells it. */
  label?: string;
  /** What a keyboard acts on first. */
  firstFocus?: RefObject<{ focus(): void } | null>;
  /** A tap beside the card is no answer. */
  needsAnswer?: boolean;
  /** False where the keyboard is on its way out: the card must not follow it down. */
  closeToKeyboard?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** A card over the dimmed page that asks for something: the frame of questions, prompts and forms. */
export function DialogCard({
  visible,
  onClose,
  frame,
  label,
  firstFocus,
  needsAnswer = false,
  closeToKeyboard,
  style,
  children,
}: DialogCardProps) {
  const { colors } = useTheme();
  const card = useFloatingCard(frame, visible, closeToKeyboard);
  const maxHeight = useFloatingCardMaxHeight();
  const [height, setHeight] = useState(0);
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
        <NoticesAboveCard isFloating={frame.floating} height={height} gap={CARD_GAP} />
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

const styles = StyleSheet.create({
  holder: { flex: 1, justifyContent: 'flex-end' },
  card: { flexShrink: 1, paddingTop: 22, paddingHorizontal: 20, paddingBottom: 16 },
});
