import type { Project } from '@/api/endpoints/work/projects';
import { shownFileName } from '@/files/shownFileName';
import { joinNames } from '@/i18n/joinNames';
import { appName } from '@/i18n/productNames';
import { useTranslation } from '@/i18n/translation';
import { oneLine } from '@/lib/oneLine';
import { SettingsGroup, SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';

type ProjectSummaryProps = {
  project: Project;
  onWriteInstructions: () => void;
  onShowFiles: () => void;
};

export function ProjectSummary({ project, onWriteInstructions, onShowFiles }: ProjectSummaryProps) {
  const { t, i18n } = useTranslation();
  const files = project.files ?? [];
  const names = joinNames(
    files.map(({ name }) => shownFileName(name)),
    i18n.language,
  );
  const instructions = oneLine(project.instructions ?? '');
  return (
    <>
      {project.example && (
        <SettingsNote style={{ marginTop: 0, marginBottom: 8 }}>
          {t('projects.createdBy', { name: appName(i18n.language) })}
        </SettingsNote>
      )}
      <SettingsGroup>
        <SettingsRow
          icon="document-text-outline"
          label={t('projects.instructions')}
          detail={instructions || t('projects.addInstructions')}
          detailLines={2}
          onPress={onWriteInstructions}
        />
        <SettingsRow
          last
          icon="folder-open-outline"
          label={t('projects.sources')}
          detail={
            files.length
              ? `${t('projects.fileCount', { count: files.length })} · ${names}`
              : t('projects.noSourcesBody')
          }
          detailLines={2}
          onPress={onShowFiles}
        />
      </SettingsGroup>
    </>
  );
}
