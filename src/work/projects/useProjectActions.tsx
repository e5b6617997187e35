import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import type { Project, ProjectPatch } from '@/api/endpoints/work/projects';
import { editProject } from '@/cache/cacheEdits';
import { optimistic } from '@/cache/optimistic';
import { useTranslation } from '@/i18n/translation';
import { PIN_ICON, UNPIN_ICON } from '@/ui/icons/menuIcons';
import type { MenuItem } from '@/ui/menu/SheetMenu';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { useToast } from '@/ui/toast/ToastProvider';
import { deleteProjects } from './deleteProjects';
import { ProjectDetailsSheet } from './ProjectDetailsSheet';

type Asking = { for: 'name' | 'deletion'; project: Project };

/** What can be done with a project from a menu, and the sheets that the menu opens. */
export function useProjectActions({ onDeleted }: { onDeleted?: (project: Project) => void } = {}) {
  const { t } = useTranslation();
  const toast = useToast();
  const client = useQueryClient();
  const [asking, setAsking] = useState<Asking | null>(null);
  const close = () => setAsking(null);

  const patch = (project: Project, fields: ProjectPatch) =>
    optimistic(client, editProject(project.id, fields), () => api.updateProject(project.id, fields)).catch(
      () => toast.error(t('common.saveFailed')),
    );

  const remove = async (project: Project) => {
    const deletion = deleteProjects(client, [project]);
    onDeleted?.(project);
    if ((await deletion).length) toast.error(t('common.deleteFailed'));
  };

  const removeMany = async (projects: readonly Project[]) => {
    const failed = await deleteProjects(client, projects);
    if (failed.length) toast.error(t('select.failed', { count: failed.length }));
  };

  const rename = (project: Project) => setAsking({ for: 'name', project });

  const menuItems = (project: Project, { pin = true } = {}): MenuItem[] => [
    ...(pin
      ? [
          {
            label: t(project.pinned ? 'drawer.unpin' : 'drawer.pin'),
            icon: project.pinned ? UNPIN_ICON : PIN_ICON,
            onPress: () => void patch(project, { pinned: !project.pinned }),
          },
        ]
      : []),
    {
      label: t('projects.rename'),
      icon: 'pencil-outline',
      onPress: () => afterSheetClose(() => rename(project)),
    },
    {
      label: t('projects.deleteProject'),
      icon: 'trash-outline',
      destructive: true,
      onPress: () => afterSheetClose(() => setAsking({ for: 'deletion', project })),
    },
  ];

  const sheets = (
    <>
      {asking?.for === 'name' && (
        <ProjectDetailsSheet
          visible
          project={asking.project}
          onClose={close}
          onDone={({ id }) => {
            close();
            void client.invalidateQueries({ queryKey: ['projects'] });
            void client.invalidateQueries({ queryKey: ['project', id] });
          }}
        />
      )}
      {asking?.for === 'deletion' && (
        <ConfirmSheet
          visible
          title={t('projects.deleteTitle')}
          message={t('projects.deleteConfirm', { name: asking.project.name ?? '' })}
          confirmLabel={t('common.delete')}
          onClose={close}
          onConfirm={() => void remove(asking.project)}
        />
      )}
    </>
  );

  return { menuItems, sheets, patch, rename, removeMany };
}
