import { useQueryClient } from '@tanstack/react-query';
import { useMemo, useState } from 'react';
import type { Project } from '@/api/endpoints/work/projects';
import { openNewChat, openNewChatWith } from '@/chat/requests/chatRoutes';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { useTranslation } from '@/i18n/translation';
import { openAppSection, openProjectPage } from '@/navigation/openRoutes';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { ProjectDetailsSheet } from '@/work/projects/ProjectDetailsSheet';
import { projectOf } from '@/work/projects/projectOrder';
import { useProjectActions } from '@/work/projects/useProjectActions';
import { placeOfThread } from '../drawerPlaces';
import type { DrawerNavigation } from '../useDrawerNavigation';
import type { ProjectFolderActions } from './ProjectFolder';

type OpenSheet = { sheet: 'menu'; project: Project; anchor: MenuAnchor } | { sheet: 'new project' };

export function useProjectMenus(navigation: DrawerNavigation) {
  const { t } = useTranslation();
  const client = useQueryClient();
  const [openSheet, setOpenSheet] = useState<OpenSheet | null>(null);
  const { leave, leaveWithoutTap, isAt, openProject: currentProject } = navigation;
  const close = () => setOpenSheet(null);

  const folderActions = useMemo(
    (): ProjectFolderActions => ({
      openProject: ({ id }) => leave(() => openProjectPage(id)),
      newChatIn: ({ id }) => leave(() => openNewChatWith({ project: id })),
      showMenu: (project, anchor) => setOpenSheet({ sheet: 'menu', project, anchor }),
    }),
    [leave],
  );

  /** Deleting a project also deletes its chats, perhaps the open one. */
  const isChatOfProjectOpen = ({ id }: Project) =>
    client
      .getQueryData(threadsQuery.queryKey)
      ?.threads.some(
        (thread) =>
          thread.kind !== 'ai' && !thread.official && projectOf(thread) === id && isAt(placeOfThread(thread)),
      );
  const { menuItems, sheets } = useProjectActions({
    leavePage: leaveWithoutTap,
    onDeleted(project) {
      if (currentProject === project.id) leaveWithoutTap(() => openAppSection('/(tabs)/projects'));
      else if (isChatOfProjectOpen(project)) leaveWithoutTap(openNewChat);
    },
  });

  return {
    folderActions,
    startProject: () => setOpenSheet({ sheet: 'new project' }),
    menuProject: openSheet?.sheet === 'menu' ? openSheet.project.id : null,
    sheets: (
      <>
        {openSheet?.sheet === 'menu' && (
          <SheetMenu
            visible
            anchor={openSheet.anchor}
            align="end"
            items={[
              {
                label: t('drawer.openProject'),
                icon: 'folder-open-outline',
                onPress: () => folderActions.openProject(openSheet.project),
              },
              ...menuItems(openSheet.project),
            ]}
            onClose={close}
          />
        )}
        {/* Always mounted, so that a typed but unsaved name is kept. */}
        <ProjectDetailsSheet
          visible={openSheet?.sheet === 'new project'}
          onClose={close}
          onDone={(project) => {
            close();
            void client.invalidateQueries({ queryKey: ['projects'] });
            folderActions.openProject(project);
          }}
        />
        {sheets}
      </>
    ),
  };
}

export type ProjectMenus = ReturnType<typeof useProjectMenus>;
