import { useRef } from 'react';
import { StyleSheet } from 'react-native';
import { api } from '@/api/api';
import { textDraft, textTitleDraft } from '@/composer/drafts/projectTexts';
import { useKeptText } from '@/composer/drafts/useKeptText';
import { useTranslation } from '@/i18n/translation';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { useAttempt } from '@/ui/controls/useAttempt';
import { LineInput } from '@/ui/forms/LineInput';
import { WritingField, WritingPage } from '@/ui/forms/WritingPage';
import { sheetStyles } from '@/ui/sheets/SheetHeader';
import type { TextInputHandle } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

const LONGEST = { title: 120, content: 200_000 };

type AddTextSheetProps = {
  visible: boolean;
  projectId: string;
  onClose: () => void;
  onAdded: () => void;
};

/** Puts a typed text among the files of a project. What was not added is still there the next time. */
export function AddTextSheet({ visible, projectId, onClose, onAdded }: AddTextSheetProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const titleField = useRef<TextInputHandle>(null);
  const contentField = useRef<TextInputHandle>(null);
  const [title, setTitle] = useKeptText(textTitleDraft(projectId));
  const [typed, setTyped] = useKeptText(textDraft(projectId));
  const { busy, error, setError, attempt } = useAttempt(() => t('common.saveFailed'));
  const content = typed?.trim() ?? '';

  const save = async () => {
    if (!content) return;
    if (!(await attempt(() => api.addProjectText(projectId, title?.trim() ?? '', content)))) return;
    setTitle(null);
    setTyped(null);
    onClose();
    onAdded();
  };
  return (
    <WritingPage
      visible={visible}
      title={t('projects.addText')}
      save={{ label: t('projects.add'), disabled: !content, busy, onPress: () => void save() }}
      onCancel={() => {
        setError(null);
        onClose();
      }}
      firstField={titleField}
    >
      <LineInput
        ref={titleField}
        value={title ?? ''}
        onChangeText={setTitle}
        onSubmitEditing={() => contentField.current?.focus()}
        submitBehavior="submit"
        returnKeyType="next"
        editable={!busy}
        maxLength={LONGEST.title}
        placeholder={t('projects.textTitlePlaceholder')}
        accessibilityLabel={t('projects.textTitle')}
        style={[sheetStyles.lineRow, { borderBottomColor: colors.border }]}
      />
      <ErrorLine text={error} style={styles.error} />
      <WritingField
        ref={contentField}
        value={typed ?? ''}
        onChangeText={setTyped}
        editable={!busy}
        maxLength={LONGEST.content}
        placeholder={t('projects.textContentPlaceholder')}
        accessibilityLabel={t('projects.textContent')}
      />
    </WritingPage>
  );
}

const styles = StyleSheet.create({ error: { marginTop: 12, marginBottom: 0, marginHorizontal: 20 } });
