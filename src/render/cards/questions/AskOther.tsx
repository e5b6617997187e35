/*
 * Offers a free text answer below the options, first as a button and, once `open` is set, as a
 * text field in a row like the others. The component stores nothing about the answer: typing and
 * focusing produce a new draft that goes to the parent through `onChange`, and the row is drawn
 * from the draft that comes back.
 */
import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { useFocusRing } from '@/ui/forms/useFocusRing';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text, TextInput } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AskMark } from './AskMark';
import { AskRow, askRowStyles } from './AskOption';
import { type AskDraft, isOtherChosen, returnToOther, typeOther } from './askDrafts';
import type { AskItem } from './askRecords';

type AskOtherProps = {
  item: AskItem;
  draft: AskDraft;
  open: boolean;
  disabled: boolean;
  onOpen: () => void;
  onChange: (draft: AskDraft) => void;
  onFocus: () => void;
  onBlur: () => void;
};

/** The last option: an answer in the user's own words. */
export function AskOther({ item, draft, open, disabled, onOpen, onChange, onFocus, onBlur }: AskOtherProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const look = askRowStyles(colors);
  const label = t('chat.askOtherShort');
  // Focus does more than draw the ring: it makes the typed text the answer again. If the user
  // typed "Swim" and then chose "Boat", going back to the field selects "Swim" without typing.
  const { ring, listeners } = useFocusRing({
    onFocus() {
      onFocus();
      onChange(returnToOther(item, draft));
    },
    onBlur,
  });
  if (!open) {
    return (
      <Touchable accessibilityLabel={label} disabled={disabled} onPress={onOpen} style={look.row}>
        <Ionicons name="create-outline" size={20} color={colors.textDim} />
        <Text style={look.quiet}>{label}</Text>
      </Touchable>
    );
  }
  // Derived from the draft, not from focus, so the field can stay open and unmarked while an
  // option is the answer.
  const chosen = isOtherChosen(item, draft);
  return (
    <AskRow checked={chosen} ring={ring}>
      <AskMark on={chosen} multiple={item.multiple} />
      <TextInput
        multiline
        autoFocus={draft.other === ''}
        value={draft.other}
        editable={!disabled}
        placeholder={label}
        placeholderTextColor={colors.textDim}
        accessibilityLabel={label}
        onChangeText={(text) => onChange(typeOther(item, draft, text))}
        {...listeners}
        style={[look.label, styles.field]}
      />
    </AskRow>
  );
}

const styles = StyleSheet.create({
  field: { maxHeight: 130, minHeight: 22, padding: 0, textAlignVertical: 'top', includeFontPadding: false },
});
