import type { ReactNode, Ref, RefObject } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import { useColumn } from '@/ui/layout/contentColumn';
import { KeyboardModal } from '@/ui/sheets/KeyboardModal';
import { SheetHeader, type SheetHeaderAction, sheetStyles, useSheetPadding } from '@/ui/sheets/SheetHeader';
import { useFirstFocus } from '@/ui/sheets/useFirstFocus';
import { TextInput, type TextInputHandle, type TextInputProps } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type WritingPageProps = {
  visible: boolean;
  title: string;
  save: SheetHeaderAction;
  onCancel: () => void;
  /** The system's back button. By default the same as Cancel. */
  onBack?: () => void;
  firstField: RefObject<TextInputHandle | null>;
  children: ReactNode;
};

/** A full-screen sheet for a long text, which fills it as a `WritingField`. */
export function WritingPage({
  visible,
  title,
  save,
  onCancel,
  onBack = onCancel,
  firstField,
  children,
}: WritingPageProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const padding = useSheetPadding();
  const column = useColumn();
  const onShow = useFirstFocus(firstField);
  const isSaving = save.busy === true;
  return (
    <KeyboardModal
      visible={visible}
      animationType="slide"
      onShow={onShow}
      onRequestClose={() => {
        if (!isSaving) onBack();
      }}
    >
      <View style={[styles.fill, { backgroundColor: colors.bg }, padding]}>
        <SheetHeader
          title={title}
          left={{ label: t('common.cancel'), disabled: isSaving, onPress: onCancel }}
          right={{ strong: true, ...save }}
        />
        <View style={[styles.fill, column]}>{children}</View>
      </View>
    </KeyboardModal>
  );
}

type WritingFieldProps = Omit<TextInputProps, 'style' | 'multiline'> & { ref?: Ref<TextInputHandle> };

export function WritingField(props: WritingFieldProps) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const keyboardUp = useKeyboardVisible();
  return (
    <TextInput
      multiline
      placeholderTextColor={colors.textFaint}
      {...props}
      style={[sheetStyles.body, styles.field, { color: colors.text, marginBottom: keyboardUp ? 0 : bottom }]}
    />
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 }, field: { flex: 1, outlineWidth: 0 } });
