/*
 * Wraps modal content in a view whose bottom padding follows the Android keyboard inset;
 * `AboveKeyboard` does this without a modal, too.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAndroidKeyboardInset } from '@/ui/keyboard/useAndroidKeyboardInset';
import { StableModal, type StableModalProps } from './StableModal';

/** A modal whose content stays above the keyboard. */
export function KeyboardModal({ children, ...modal }: StableModalProps) {
  return (
    <StableModal {...modal}>
      <AboveKeyboard>{children}</AboveKeyboard>
    </StableModal>
  );
}

export function AboveKeyboard({
  remeasureAfterMs,
  children,
}: {
  remeasureAfterMs?: number;
  children: ReactNode;
}) {
  const { ref, onLayout, bottom } = useAndroidKeyboardInset(remeasureAfterMs);
  // The outer view is the one measured, so `collapsable={false}` keeps Android from flattening it
  // away. The padding shrinks just the inner view.
  return (
    <View ref={ref} onLayout={onLayout} style={[styles.fill, { paddingBottom: bottom }]} collapsable={false}>
      <View style={styles.fill}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
