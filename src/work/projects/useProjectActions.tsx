/*
 * Provides the menu for a project and the sheets that its entries open. A menu entry either
 * changes the project at once or stores a sheet type with its project in the state, and `sheets`
 * renders what is stored there. The caller has to render `sheets` next to its menu, or those
 * entries show nothing. Changes appear in the cache first, and failures are reported as toasts.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import type { MemoryScope, Project, ProjectPatch } from '@/api/endpoints/work/projects';
import { editProject } from '@/cache/cacheEdits';
import { optimistic } from '@/cache/optimistic';
import { notSavedMessage } from '@/i18n/errorWording';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { PIN_ICON, UNPIN_ICON } from '@/ui/icons/menuIcons';
import type { MenuItem } from '@/ui/menu/SheetMenu';
import { useToast } from '@/ui/notices/useToast';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { deleteProjects } from './deleteProjects';
import { ProjectDetailsSheet } from './ProjectDetailsSheet';
import { ProjectMemoryMenu } from './ProjectMemoryMenu';

/**
 * The project is stored with the type, so a sheet can't be open without knowing which project it
 * is for.
 */
type OpenSheet = { type: 'name' | 'memory' | 'deletion'; project: Project };
type Options = {
  onDeleted?: (project: Project) => void;
  /** Closes what would cover the new page, such as the drawer, and then calls `open`. */
  leavePage?: (open: () => void) => void;
};

/**
 * Without `leavePage`, the new page is opened directly.
 */
export function useProjectActions({ onDeleted, leavePage = (open) => open() }: Options = {}) {
  const { t } = useTranslation();
  const toast = useToast();
  const client = useQueryClient();
  const [sheet, setSheet] = useState<OpenSheet | null>(null);
  const close = () => setSheet(null);

  // The failure is caught here and shown as a toast, so the returned promise also resolves when
  // nothing was saved, and callers need no error handling.
  const updateProject = (project: Project, fields: ProjectPatch) =>
    optimistic(client, editProject(project.id, fields), () => api.updateProject(project.id, fields)).catch(
      (failure) => toast.error(notSavedMessage(failure)),
    );

  const chooseMemory = async (project: Project, scope: MemoryScope) => {
    await updateProject(project, { memory_scope: scope });
    // Cached queries under `memory` may depend on the scope, so they are marked stale once the
    // update has finished, whether or not it succeeded.
    void client.invalidateQueries({ queryKey: ['memory'] });
  };

  // `onDeleted` is called right after the deletion starts and before its result is known, so the
  // caller can leave the project's page without waiting. A refusal is reported afterwards by the
  // toast.
  const remove = async (project: Project) => {
    const deletion = deleteProjects(client, [project]);
    onDeleted?.(project);
    if ((await deletion).length) toast.error(t('common.deleteFailed'));
  };

  const removeMany = async (projects: readonly Project[]) => {
    const failed = await deleteProjects(client, projects);
    // The count is that of the refused projects: if 2 of 5 fail, the message gets 2.
    if (failed.length) toast.error(t('select.failed', { count: failed.length }));
  };

  const rename = (project: Project) => setSheet({ type: 'name', project });

  // With `pin: false` the first entry is left out and the others stay the same.
  const menuItems = (project: Project, { pin = true } = {}): MenuItem[] => [
    ...(pin
      ? [
          {
            label: t(project.pinned ? 'drawer.unpin' : 'drawer.pin'),
            icon: project.pinned ? UNPIN_ICON : PIN_ICON,
            // A project without a `pinned` value counts as not pinned, so pressing sends `true`.
            onPress: () => void updateProject(project, { pinned: !project.pinned }),
          },
        ]
      : []),
    {
      label: t('projects.rename'),
      icon: 'pencil-outline',
      // The menu is a sheet itself, so the next one is opened only after it has closed. The same
      // goes for the two entries below.
      onPress: () => afterSheetClose(() => rename(project)),
    },
    {
      label: t('memory.scopeLabel'),
      icon: 'lucide:brain',
      onPress: () => afterSheetClose(() => setSheet({ type: 'memory', project })),
    },
    {
      label: t('projects.deleteProject'),
      icon: 'trash-outline',
      destructive: true,
      onPress: () => afterSheetClose(() => setSheet({ type: 'deletion', project })),
    },
  ];

  // There is one state for all three, so at most one is shown. Each is mounted only while open, so
  // it starts without leftovers from the project before.
  const sheets = (
    <>
      {sheet?.type === 'name' && (
        <ProjectDetailsSheet
          visible
          project={sheet.project}
          onClose={close}
          onDone={({ id }) => {
            // The name appears both in the list of projects and on the project's own page, and
            // these are separate queries, so both are refreshed.
            close();
            void client.invalidateQueries({ queryKey: ['projects'] });
            void client.invalidateQueries({ queryKey: ['project', id] });
          }}
        />
      )}
      {sheet?.type === 'memory' && (
        <ProjectMemoryMenu
          project={sheet.project}
          onChoose={(scope) => void chooseMemory(sheet.project, scope)}
          onOpen={() =>
            leavePage(() => pushPage({ pathname: '/memory', params: { project: sheet.project.id } }))
          }
          onClose={close}
        />
      )}
      {sheet?.type === 'deletion' && (
        <ConfirmSheet
          visible
          title={t('projects.deleteTitle')}
          message={t('projects.deleteConfirm', { name: sheet.project.name ?? '' })}
          confirmLabel={t('common.delete')}
          onClose={close}
          onConfirm={() => void remove(sheet.project)}
        />
      )}
    </>
  );

  return { menuItems, sheets, rename, removeMany };
}
