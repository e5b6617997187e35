/*
 * Frames the content of the phone gate with a top bar and a scrolling area. The parent decides
 * whether the page can be closed by passing `onClose` or leaving it out.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { accountLayout } from '../form/accountLayout';

export function GatePage({ onClose, children }: { onClose?: () => void; children: ReactNode }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { top, right, bottom, left } = useSafeAreaInsets();
  // The padding sits on the page itself, so its background also fills the area behind the system
  // bars while the content stays clear of them.
  const insets = { paddingTop: top, paddingRight: right, paddingBottom: bottom, paddingLeft: left };
  // The bar is drawn even without a close button, so the content starts at the same height either
  // way. With "handled", a button reacts to the first tap while the keyboard is open.
  return (
    <View style={[styles.page, insets, { backgroundColor: colors.bg }]}>
      <View style={styles.bar}>
        {onClose && (
          <Touchable
            rippleBorderless
            accessibilityLabel={t('common.close')}
            onPress={onClose}
            style={styles.close}
          >
            <Ionicons name="close" size={24} color={colors.text} />
          </Touchable>
        )}
      </View>
      <ScrollView
        contentContainerStyle={[accountLayout.form, styles.content]}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
      >
        {children}
      </ScrollView>
    </View>
  );
}

/**
 * `flexGrow` on the content stretches a short form to the full height, which its flexible space
 * relies on; a longer form scrolls.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  bar: {
    height: 52,
    flexDirection: 'row',
    justifyContent: 'flex-end',
    alignItems: 'center',
    paddingRight: 8,
  },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  content: { flexGrow: 1, paddingBottom: 16 },
});
