import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAndroidKeyboardInset } from '@/ui/keyboard/useAndroidKeyboardInset';
import { StableModal, type StableModalProps } from './StableModal';

/** A modal whose content ends at the keyboard's top edge while the keyboard is up. */
export function KeyboardModal({ children, ...modal }: StableModalProps) {
  return (
    <StableModal {...modal}>
      <AboveKeyboard>{children}</AboveKeyboard>
    </StableModal>
  );
}

/** Ends at the keyboard's top edge, too. Within a modal it begins to measure when that shows. */
export function AboveKeyboard({ movesForMs, children }: { movesForMs?: number; children: ReactNode }) {
  const { ref, onLayout, bottom } = useAndroidKeyboardInset(movesForMs);
  return (
    <View ref={ref} onLayout={onLayout} style={[styles.fill, { paddingBottom: bottom }]} collapsable={false}>
      <View style={styles.fill}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
