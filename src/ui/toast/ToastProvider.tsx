import { type ReactNode, useContext, useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useKeyboardHeight } from '@/ui/keyboard/keyboardState';
import { useNoModalOpen } from '@/ui/layout/openModals';
import { useToastOffset } from '@/ui/notices/toastOffset';
import { createToasts } from '@/ui/notices/toasts';
import { ToastContext } from '@/ui/notices/useToast';
import { space } from '@/ui/theme/scales';
import { ToastCard } from './ToastCard';

const DEFAULT_OFFSET = 90;
const GAP = 8;
const TOAST_HEIGHT = 56;

export function ToastProvider({ children }: { children: ReactNode }) {
  const [toasts] = useState(createToasts);
  const inPage = useNoModalOpen();
  useEffect(() => toasts.close, [toasts]);
  return (
    <ToastContext value={toasts}>
      {children}
      {inPage && <ToastLayer />}
    </ToastContext>
  );
}

/** Draws the toasts. The topmost modal has a layer of its own, because a modal is a separate window. */
export function ToastLayer() {
  const toasts = useContext(ToastContext);
  return toasts && <Layer toasts={toasts} />;
}

/** Stays mounted without a toast, because screen readers only announce changes of an existing live region. */
function Layer({ toasts }: { toasts: ReturnType<typeof createToasts> }) {
  const toast = toasts.current.use();
  const { top, bottom } = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  const offset = useToastOffset();
  // The height that Android reports for the keyboard doesn't include the system bar below.
  const bottomOffset = (offset ? offset + GAP : DEFAULT_OFFSET) + bottom + useKeyboardHeight();
  return (
    <View
      style={[styles.layer, { bottom: Math.min(bottomOffset, height - top - TOAST_HEIGHT) }]}
      accessibilityLiveRegion="polite"
    >
      {toast && <ToastCard key={toast.id} toast={toast} onPress={toasts.hide} />}
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    position: 'absolute',
    left: 0,
    right: 0,
    paddingHorizontal: space.xl,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
});
