import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { api } from '@/api/api';
import type { Project } from '@/api/endpoints/work/projects';
import { useKeptText } from '@/composer/drafts/useKeptText';
import { notSavedMessage } from '@/i18n/errorWording';
import { useTranslation } from '@/i18n/translation';
import { useAttempt } from '@/ui/controls/useAttempt';
import { FormField } from '@/ui/forms/FormField';
import { FormSheet } from '@/ui/forms/FormSheet';
import { createProject } from './createProject';

const MAX_NAME_LENGTH = 120;

type ProjectDetailsSheetProps = {
  visible: boolean;
  project?: Project;
  onClose: () => void;
  onDone: (project: Project) => void;
};

/** Asks for the name of a new project, or renames the given one. */
export function ProjectDetailsSheet({ visible, project, onClose, onDone }: ProjectDetailsSheetProps) {
  const { t } = useTranslation();
  const client = useQueryClient();
  const oldName = project?.name;
  const [newName, keepNewName] = useKeptText('project-name');
  const [changedName, setChangedName] = useState(oldName ?? '');
  // Only the name of a new project is kept when Android ends the app.
  const [typedName, setTypedName] = project ? [changedName, setChangedName] : [newName ?? '', keepNewName];
  const { busy, error, setError, attempt } = useAttempt((failure) =>
    project ? notSavedMessage(failure) : t('projects.createFailed'),
  );
  const name = typedName.trim();

  useEffect(() => {
    if (!visible) return;
    setError(null);
    // The name of a new project stays, in case the sheet was closed by mistake.
    if (oldName !== undefined) setChangedName(oldName ?? '');
  }, [visible, oldName, setError]);

  const save = () => {
    if (!name) return;
    void attempt(async () => {
      if (project) {
        await api.updateProject(project.id, { name });
        onDone({ ...project, name });
      } else {
        const created = await createProject(client, name);
        setTypedName('');
        onDone(created);
      }
    });
  };

  return (
    <FormSheet
      visible={visible}
      title={t(project ? 'projects.rename' : 'projects.createTitle')}
      onClose={onClose}
      onSave={save}
      saveLabel={t(project ? 'common.save' : 'projects.createProject')}
      valid={name !== ''}
      busy={busy}
      error={error}
    >
      <FormField
        label={t('projects.nameLabel')}
        placeholder={t('projects.name')}
        value={typedName}
        onChange={setTypedName}
        onSubmit={save}
        maxLength={MAX_NAME_LENGTH}
      />
    </FormSheet>
  );
}
