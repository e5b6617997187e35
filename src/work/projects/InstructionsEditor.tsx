import { useQueryClient } from '@tanstack/react-query';
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import type { Project } from '@/api/endpoints/work/projects';
import { editProject } from '@/cache/cacheEdits';
import { optimistic } from '@/cache/optimistic';
import { instructionsDraft } from '@/composer/drafts/projectTexts';
import { useKeptText } from '@/composer/drafts/useKeptText';
import { useTranslation } from '@/i18n/translation';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { useAttempt } from '@/ui/controls/useAttempt';
import { WritingField, WritingPage } from '@/ui/forms/WritingPage';
import { sheetStyles } from '@/ui/sheets/SheetHeader';
import { Text, type TextInputHandle } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

const LONGEST = 60_000;

type InstructionsEditorProps = {
  visible: boolean;
  project: Project;
  onClose: () => void;
};

/** What the assistant is to follow in every chat of a project. Left by the way back, the text stays for later. */
export function InstructionsEditor({ visible, project, onClose }: InstructionsEditorProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const client = useQueryClient();
  const field = useRef<TextInputHandle>(null);
  const saved = project.instructions ?? '';
  const [draft, setDraft] = useKeptText(instructionsDraft(project.id, saved));
  const { busy, error, setError, attempt } = useAttempt(() => t('common.saveFailed'));
  const text = draft ?? saved;

  const leave = () => {
    setError(null);
    onClose();
  };
  const save = async () => {
    const fields = { instructions: text };
    const update = () => api.updateProject(project.id, fields);
    if (!(await attempt(() => optimistic(client, editProject(project.id, fields), update)))) return;
    setDraft(null);
    onClose();
  };
  return (
    <WritingPage
      visible={visible}
      title={t('projects.instructionsTitle')}
      save={{ label: t('common.save'), busy, onPress: () => void save() }}
      onBack={leave}
      onCancel={() => {
        setDraft(null);
        leave();
      }}
      firstField={field}
    >
      <Text style={[sheetStyles.hint, { color: colors.textDim }]}>
        {t('projects.instructionsBody', { name: project.name ?? '' })}
      </Text>
      <ErrorLine text={error} style={styles.error} />
      <View style={[sheetStyles.rule, { backgroundColor: colors.border }]} />
      <WritingField
        ref={field}
        value={text}
        onChangeText={setDraft}
        editable={!busy}
        maxLength={LONGEST}
        placeholder={t('projects.instructionsPlaceholder')}
        accessibilityLabel={t('projects.instructions')}
      />
    </WritingPage>
  );
}

const styles = StyleSheet.create({ error: { marginHorizontal: 20 } });
