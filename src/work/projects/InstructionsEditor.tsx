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
import { LONGEST_INSTRUCTIONS, useInstructions } from './useInstructions';

type InstructionsEditorProps = {
  visible: boolean;
  project: Project;
  onClose: () => void;
};

export function InstructionsEditor({ visible, project, onClose }: InstructionsEditorProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const field = useRef<TextInputHandle>(null);
  const [discards, setDiscards] = useState(false);
  const editing = useInstructions(project, () => leave());
  const { written, busy, error } = editing;

  const leave = () => {
    editing.forgetError();
    onClose();
  };
  return (
    <WritingPage
      visible={visible}
      title={t('projects.instructionsTitle')}
      save={{ label: t('common.save'), busy, onPress: () => void editing.save() }}
      onBack={leave}
      onCancel={() => (written.draft === null ? leave() : setDiscards(true))}
      firstField={field}
    >
      <Text style={[sheetStyles.hint, { color: colors.textDim }]}>
        {t('projects.instructionsBody', { name: project.name ?? '' })}
      </Text>
      <EditConflictNote written={written} style={sheetStyles.hint} />
      <ErrorLine text={error} style={styles.error} />
      <View style={[sheetStyles.rule, { backgroundColor: colors.border }]} />
      <WritingField
        ref={field}
        value={written.text}
        onChangeText={written.write}
        editable={!busy}
        maxLength={LONGEST_INSTRUCTIONS}
        placeholder={t('projects.instructionsPlaceholder')}
        accessibilityLabel={t('projects.instructions')}
      />
      <EditConflictSheet
        visible={editing.asks}
        onJoin={written.join}
        onReplace={() => void editing.replace()}
        onClose={editing.closeQuestion}
      />
      <DiscardSheet
        visible={discards}
        onDiscard={() => {
          written.forget();
          leave();
        }}
        onClose={() => setDiscards(false)}
      />
    </WritingPage>
  );
}

const styles = StyleSheet.create({ error: { marginHorizontal: 20 } });
