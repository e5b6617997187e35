/*
 * Shows a form as a full page that slides up in a modal, with a header, a scrolling body that ends
 * in the error, and a footer of buttons. It keeps no form state: presses go out through the
 * callbacks, and the page changes when the caller passes new props. While `busy`, its own buttons
 * are disabled and a close request does nothing.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import { KeyboardModal } from '@/ui/sheets/KeyboardModal';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { FormSheetProps } from './FormSheet';

/**
 * Without `onSave` the whole footer is left out, so `onDelete` alone shows no button. An invalid
 * form blocks only saving; it can still be closed, cancelled or deleted. While busy, the saving
 * text replaces even a given `saveLabel`.
 */
export function FormPage({
  visible,
  title,
  children,
  onClose,
  onSave,
  busy = false,
  valid = true,
  error,
  saveLabel,
  onDelete,
}: FormSheetProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { top, right, bottom, left } = useSafeAreaInsets();
  // An open keyboard already covers the bottom inset: keeping, say, 34 points would leave a gap
  // between footer and keyboard.
  const paddingBottom = useKeyboardVisible() ? 0 : bottom;
  const insets = { paddingTop: top, paddingRight: right, paddingBottom, paddingLeft: left };
  const close = () => {
    // The modal can ask to close without the header's button, as with Android's back button, so
    // disabling that button is not enough.
    if (!busy) onClose();
  };
  // With `handled`, a tap on a button in the body acts at once while the keyboard is open, instead
  // of only closing the keyboard. The empty `fill` view in the footer keeps Delete at the left and
  // pushes Cancel and Save to the right.
  return (
    <KeyboardModal visible={visible} animationType="slide" onRequestClose={close}>
      <View style={[styles.page, insets, { backgroundColor: colors.bg }]}>
        <View style={styles.header}>
          <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
            {title}
          </Text>
          <Touchable
            rippleBorderless
            accessibilityLabel={t('common.close')}
            accessibilityState={{ disabled: busy }}
            hitSlop={10}
            disabled={busy}
            onPress={close}
          >
            <Ionicons name="close" size={22} color={colors.textDim} />
          </Touchable>
        </View>
        <ScrollView
          style={styles.fill}
          contentContainerStyle={styles.body}
          keyboardShouldPersistTaps="handled"
        >
          {children}
          <ErrorLine text={error} />
        </ScrollView>
        {onSave && (
          <View style={[styles.footer, { borderTopColor: colors.border }]}>
            {onDelete && (
              <TextButton
                label={t('common.delete')}
                color={colors.danger}
                disabled={busy}
                onPress={onDelete}
              />
            )}
            <View style={styles.fill} />
            <TextButton label={t('common.cancel')} color={colors.text} disabled={busy} onPress={onClose} />
            <AccountButton
              compact
              label={busy ? t('common.saving') : (saveLabel ?? t('common.save'))}
              disabled={busy || !valid}
              onPress={onSave}
              style={styles.save}
            />
          </View>
        )}
      </View>
    </KeyboardModal>
  );
}

type TextButtonProps = { label: string; color: string; disabled: boolean; onPress: () => void };

/**
 * The text keeps the given color when disabled; any other look has to come from `Touchable`.
 */
const TextButton = ({ label, color, disabled, onPress }: TextButtonProps) => (
  <Touchable
    accessibilityState={{ disabled }}
    disabled={disabled}
    onPress={onPress}
    style={styles.textButton}
  >
    <Text style={[styles.label, { color }]}>{label}</Text>
  </Touchable>
);

/**
 * `flex: 1` lets a long title wrap within the width that the close button leaves free.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  fill: { flex: 1 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16 },
  title: { flex: 1, fontSize: 17, fontWeight: '600' },
  body: { padding: 16 },
  footer: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    padding: 16,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  textButton: { minHeight: 44, paddingHorizontal: 10, justifyContent: 'center' },
  save: { minHeight: 44, paddingHorizontal: 20, borderRadius: radius.md },
  label: { fontSize: 14 },
});
