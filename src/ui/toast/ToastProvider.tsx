import { type ReactNode, useContext, useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useKeyboardCover } from '@/ui/keyboard/keyboardState';
import { useNoModalOpen } from '@/ui/layout/openModals';
import { useNoticeFoot } from '@/ui/notices/noticeFoot';
import { createToasts } from '@/ui/notices/toasts';
import { ToastContext } from '@/ui/notices/useToast';
import { space } from '@/ui/theme/scales';
import { ToastCard } from './ToastCard';

export { useToast } from '@/ui/notices/useToast';

/** Where nothing stands at the foot. */
const ABOVE_EDGE = 90;
const GAP = 8;
/** What a notice needs below the top of the screen. */
const OWN_HEIGHT = 56;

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

/** Where notices are drawn. A modal is a window of its own, so the topmost one has such a layer too. */
export function ToastLayer() {
  const toasts = useContext(ToastContext);
  return toasts && <Layer toasts={toasts} />;
}

/** It stays when there is nothing to show: screen readers announce what appears in it. */
function Layer({ toasts }: { toasts: ReturnType<typeof createToasts> }) {
  const toast = toasts.current.use();
  const { top, bottom } = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  const foot = useNoticeFoot();
  // A phone tells how high the keyboard is without the bar below it.
  const above = (foot ? foot + GAP : ABOVE_EDGE) + bottom + useKeyboardCover();
  return (
    <View
      style={[styles.layer, { bottom: Math.min(above, height - top - OWN_HEIGHT) }]}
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
