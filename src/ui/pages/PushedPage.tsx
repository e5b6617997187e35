import type { ReactNode } from 'react';
import { Animated, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { keyboard } from '@/platform/screen/keyboard';
import { useBackCloses } from '@/platform/screen/layers';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { inertWhile } from '@/ui/layout/inertWhile';
import { PAGE_WIDTH } from '@/ui/layout/windowSizes';
import { CARD_ORIENTATIONS } from '@/ui/sheets/floatingCard';
import { KeyboardModal } from '@/ui/sheets/KeyboardModal';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { usePageSlide } from './usePageSlide';

type PushedPageProps = {
  visible: boolean;
  onClose: () => void;
  title?: string;
  background?: string;
  /** A layer above the whole page. The back button closes this layer first. */
  overlay?: { content: ReactNode; onClose: () => void } | null;
  children: ReactNode;
};

export function PushedPage({
  visible,
  onClose,
  title = '',
  background,
  overlay = null,
  children,
}: PushedPageProps) {
  const { colors } = useTheme();
  const { top, left, right } = useSafeAreaInsets();
  const width = Math.max(1, useWindowDimensions().width);
  const close = () => {
    keyboard.dismiss();
    onClose();
  };
  const { isMounted, offset, swipeHandlers } = usePageSlide({
    visible,
    width,
    canSwipe: !overlay,
    onClose: close,
  });
  const goBack = overlay ? overlay.onClose : close;
  const isCovered = overlay !== null;
  useBackCloses(visible && isCovered, () => overlay?.onClose());
  const dim = offset.interpolate({
    inputRange: [0, width],
    outputRange: [0.25, 0],
    extrapolate: 'clamp',
  });
  return (
    <KeyboardModal
      visible={isMounted}
      transparent
      animationType="none"
      supportedOrientations={CARD_ORIENTATIONS}
      onRequestClose={close}
    >
      <Animated.View style={[StyleSheet.absoluteFill, styles.backdrop, { opacity: dim }]} />
      <Animated.View
        {...swipeHandlers}
        accessibilityViewIsModal
        onAccessibilityEscape={goBack}
        style={[
          styles.page,
          {
            paddingTop: top,
            paddingLeft: left,
            paddingRight: right,
            backgroundColor: background ?? colors.bg,
            transform: [{ translateX: offset }],
            pointerEvents: visible ? 'auto' : 'none',
          },
        ]}
      >
        <View {...inertWhile(isCovered)} style={styles.column}>
          <ScreenHeader inModal title={title} divider={false} onBack={close} />
          {children}
        </View>
        {overlay?.content}
      </Animated.View>
    </KeyboardModal>
  );
}

const styles = StyleSheet.create({
  backdrop: { backgroundColor: '#000', pointerEvents: 'none' },
  page: { flex: 1 },
  column: { flex: 1, width: '100%', maxWidth: PAGE_WIDTH, alignSelf: 'center' },
});
