/*
 * Form for writing a memory entry, with an optional title, a text field and a count of the
 * characters used. It keeps no draft of its own: what the user types goes out through `onChange`,
 * and the parent passes the new draft back in. The inputs enforce the maximum lengths.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { LineInput } from '@/ui/forms/LineInput';
import { WritingField } from '@/ui/forms/WritingPage';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import { useColumn } from '@/ui/layout/contentColumn';
import { Text, type TextInputHandle } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { TOPIC_TEXT_MAX, TOPIC_TITLE_MAX } from './memoryRecords';

export type EntryDraft = { title: string; text: string };

type EntryEditorProps = {
  draft: EntryDraft;
  hasTitle: boolean;
  disabled: boolean;
  /**
   * Gets only the field that was edited, so the receiver must merge it into the draft. Replacing
   * the draft with it would lose the other field.
   */
  onChange: (change: Partial<EntryDraft>) => void;
};

export function EntryEditor({ draft, hasTitle, disabled, onChange }: EntryEditorProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const column = useColumn();
  const { bottom } = useSafeAreaInsets();
  // The bottom inset matters only while the keyboard is down. With the keyboard up, the padding
  // would leave a gap between it and the character count.
  const keyboardUp = useKeyboardVisible();
  const field = useRef<TextInputHandle>(null);
  // Runs once after mounting and puts the cursor into the text, even if there is a title above it.
  // From the title, the keyboard's "next" key leads to the same field.
  useEffect(() => field.current?.focus(), []);
  return (
    <View style={[styles.fill, column, { paddingBottom: keyboardUp ? 0 : bottom }]}>
      {hasTitle && (
        <LineInput
          value={draft.title}
          onChangeText={(title) => onChange({ title })}
          onSubmitEditing={() => field.current?.focus()}
          submitBehavior="submit"
          returnKeyType="next"
          editable={!disabled}
          maxLength={TOPIC_TITLE_MAX}
          placeholder={t('memory.topicTitle')}
          accessibilityLabel={t('memory.topicTitle')}
          underlined
        />
      )}
      <WritingField
        ref={field}
        value={draft.text}
        onChangeText={(text) => onChange({ text })}
        editable={!disabled}
        maxLength={TOPIC_TEXT_MAX}
        placeholder={t('memory.topicTextHint')}
        accessibilityLabel={t('memory.topicText')}
      />
      <Text style={[styles.foot, { color: colors.textDim }]}>
        {`${t('memory.topicTextHint')} ${draft.text.length}/${TOPIC_TEXT_MAX}`}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  foot: { paddingHorizontal: 20, paddingVertical: 10, fontSize: 12, lineHeight: 16 },
});
