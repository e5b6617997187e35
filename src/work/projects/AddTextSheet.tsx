import { useRef } from 'react';
import { StyleSheet } from 'react-native';
import type { Project } from '@/api/endpoints/work/projects';
import { textDraft, textTitleDraft } from '@/composer/drafts/projectDrafts';
import { useKeptText } from '@/composer/drafts/useKeptText';
import { userErrorMessage } from '@/i18n/errorWording';
import { useTranslation } from '@/i18n/translation';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { useAttempt } from '@/ui/controls/useAttempt';
import { LineInput } from '@/ui/forms/LineInput';
import { WritingField, WritingPage } from '@/ui/forms/WritingPage';
import type { TextInputHandle } from '@/ui/text/Text';
import { addProjectText } from './addProjectText';

const MAX_LENGTH = { title: 120, content: 200_000 };

type AddTextSheetProps = {
  visible: boolean;
  project: Project;
  onClose: () => void;
  onAdded: () => void;
};

export function AddTextSheet({ visible, project, onClose, onAdded }: AddTextSheetProps) {
  const { t } = useTranslation();
  const titleField = useRef<TextInputHandle>(null);
  const contentField = useRef<TextInputHandle>(null);
  const [title, setTitle] = useKeptText(textTitleDraft(project.id));
  const [typedContent, setTypedContent] = useKeptText(textDraft(project.id));
  const { busy, error, setError, attempt } = useAttempt((failure) =>
    userErrorMessage(failure, t('common.saveFailed')),
  );
  const content = typedContent?.trim() ?? '';

  const save = async () => {
    const add = () => addProjectText(project.id, title?.trim() ?? '', content);
    if (!content || !(await attempt(add))) return;
    setTitle(null);
    setTypedContent(null);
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
        maxLength={MAX_LENGTH.title}
        placeholder={t('projects.textTitlePlaceholder')}
        accessibilityLabel={t('projects.textTitle')}
        underlined
      />
      <ErrorLine text={error} style={styles.error} />
      <WritingField
        ref={contentField}
        value={typedContent ?? ''}
        onChangeText={setTypedContent}
        editable={!busy}
        maxLength={MAX_LENGTH.content}
        placeholder={t('projects.textContentPlaceholder')}
        accessibilityLabel={t('projects.textContent')}
      />
    </WritingPage>
  );
}

const styles = StyleSheet.create({ error: { marginTop: 12, marginBottom: 0, marginHorizontal: 20 } });
