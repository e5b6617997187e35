import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Project } from '@/api/endpoints/work/projects';
import { EditConflictNote, EditConflictSheet } from '@/composer/drafts/EditConflict';
import { useTranslation } from '@/i18n/translation';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { WritingField, WritingPage } from '@/ui/forms/WritingPage';
import { DiscardSheet } from '@/ui/sheets/DiscardSheet';
import { sheetStyles } from '@/ui/sheets/SheetHeader';
import { Text, type TextInputHandle } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { MAX_INSTRUCTIONS_LENGTH, useInstructions } from './useInstructions';

type InstructionsEditorProps = {
  visible: boolean;
  project: Project;
  onClose: () => void;
};

export function InstructionsEditor({ visible, project, onClose }: InstructionsEditorProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const field = useRef<TextInputHandle>(null);
  const [isConfirmingDiscard, setConfirmingDiscard] = useState(false);
  const editor = useInstructions(project, () => leave());
  const { replacement, busy, error } = editor;

  const leave = () => {
    editor.clearError();
    onClose();
  };
  return (
    <WritingPage
      visible={visible}
      title={t('projects.instructionsTitle')}
      save={{ label: t('common.save'), busy, onPress: () => void editor.save() }}
      // The back button keeps the draft; "Cancel" offers to discard it.
      onBack={leave}
      onCancel={() => (replacement.draft === null ? leave() : setConfirmingDiscard(true))}
      firstField={field}
    >
      <Text style={[sheetStyles.hint, { color: colors.textDim }]}>
        {t('projects.instructionsBody', { name: project.name ?? '' })}
      </Text>
      <EditConflictNote replacement={replacement} style={sheetStyles.hint} />
      <ErrorLine text={error} style={styles.error} />
      <View style={[sheetStyles.rule, { backgroundColor: colors.border }]} />
      <WritingField
        ref={field}
        value={replacement.text}
        onChangeText={replacement.write}
        editable={!busy}
        maxLength={MAX_INSTRUCTIONS_LENGTH}
        placeholder={t('projects.instructionsPlaceholder')}
        accessibilityLabel={t('projects.instructions')}
      />
      <EditConflictSheet
        visible={editor.isConfirmingReplace}
        onJoin={replacement.join}
        onReplace={() => void editor.replace()}
        onClose={editor.cancelReplace}
      />
      <DiscardSheet
        visible={isConfirmingDiscard}
        onDiscard={() => {
          replacement.forget();
          leave();
        }}
        onClose={() => setConfirmingDiscard(false)}
      />
    </WritingPage>
  );
}

const styles = StyleSheet.create({ error: { marginHorizontal: 20 } });
