import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useKeyboardCover } from '@/ui/keyboard/keyboardState';
import { useNoModalOpen } from '@/ui/sheets/openModals';
import { space } from '@/ui/theme/scales';
import { ToastCard } from './ToastCard';
import { createToasts, type Toasts } from './toasts';

const ABOVE_FOOT = 90;

const ToastContext = createContext<ReturnType<typeof createToasts> | null>(null);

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

export function useToast(): Toasts {
  const toasts = useContext(ToastContext);
  if (!toasts) throw new Error('useToast must be used within <ToastProvider>');
  return toasts;
}

/** Where notices are drawn. A modal is a window of its own, so the topmost one has such a layer too. */
export function ToastLayer() {
  const toasts = useContext(ToastContext);
  return toasts && <Layer toasts={toasts} />;
}

/** It stays when there is nothing to show: screen readers announce what appears in it. */
function Layer({ toasts }: { toasts: ReturnType<typeof createToasts> }) {
  const toast = toasts.current.use();
  const { bottom } = useSafeAreaInsets();
  const keyboard = useKeyboardCover();
  return (
    <View
      style={[styles.layer, { bottom: ABOVE_FOOT + Math.max(bottom, keyboard) }]}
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
