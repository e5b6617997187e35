/*
 * Frames the content of a sharing dialog as a card, with a heading and a close button on top if
 * there is a title. The close button and the card itself report to the same `onClose`, and it is
 * up to the parent to stop rendering the panel.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useSheetFrame } from '@/ui/layout/sheetFrame';
import { DialogCard } from '@/ui/sheets/DialogCard';
import { SheetHeading } from '@/ui/sheets/SheetHeading';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { usePanelTexts } from '../texts/usePanelTexts';

type SharePanelProps = {
  /**
   * Undefined leaves out the whole head, the close button included, so such content needs its own
   * way out. An empty string still shows the head.
   */
  title?: string;
  /**
   * Shows a spinner in place of the cross. The button isn't disabled meanwhile, so `onClose` can
   * be called again.
   */
  isClosing?: boolean;
  onClose: () => void;
  children: ReactNode;
};

/**
 * `visible` is constant: the dialog is open for as long as this component is mounted.
 */
export function SharePanel({ title, isClosing = false, onClose, children }: SharePanelProps) {
  const texts = usePanelTexts();
  const { colors } = useTheme();
  const frame = useSheetFrame();
  return (
    <DialogCard visible onClose={onClose} frame={frame} style={styles.card}>
      {title !== undefined && (
        <View style={styles.head}>
          <SheetHeading numberOfLines={2} style={[styles.title, { color: colors.text }]}>
            {title}
          </SheetHeading>
          <Touchable
            rippleBorderless
            hitSlop={8}
            accessibilityLabel={texts.close}
            accessibilityState={{ busy: isClosing }}
            onPress={onClose}
            style={[styles.close, { backgroundColor: colors.surfaceAlt }]}
          >
            {isClosing ? <Spinner /> : <Ionicons name="close" size={20} color={colors.textDim} />}
          </Touchable>
        </View>
      )}
      {children}
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  card: { paddingTop: 14, paddingHorizontal: 16 },
  head: { minHeight: 36, flexDirection: 'row', alignItems: 'center', gap: 12, marginBottom: 10 },
  title: { flex: 1, fontSize: 17, lineHeight: 23, fontWeight: '600' },
  close: { width: 32, height: 32, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
});
