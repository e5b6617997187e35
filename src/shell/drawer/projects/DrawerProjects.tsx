/*
 * Draws the upper part of the drawer: the pinned threads and projects, then the projects used
 * last. What is shown comes ready from `arranged`; whether a section is open comes from `open`,
 * and a tap on a title goes to `toggleSection`, whose store is to bring the new value back. It
 * also sees to it that the folder of the current page is opened.
 */
import { useEffect } from 'react';
import { View } from 'react-native';
import type { Project } from '@/api/endpoints/work/projects';
import { useTranslation } from '@/i18n/translation';
import { openAppSection } from '@/navigation/openRoutes';
import { Touchable } from '@/ui/controls/Touchable';
import { MaterialCommunityIcons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { DrawerArrangement, OpenSections } from '../arrangeDrawer';
import { placeOfThread } from '../drawerPlaces';
import { drawerStyles } from '../drawerStyles';
import { toggleSection } from '../openSections';
import { SectionTitle } from '../SectionTitle';
import type { ThreadRows } from '../threads/useThreadRows';
import type { DrawerNavigation } from '../useDrawerNavigation';
import { projectOf } from './fileThreads';
import { ProjectFolder } from './ProjectFolder';
import { openFolderOfPlace } from './useOpenFolders';
import type { ProjectMenus } from './useProjectMenus';

type DrawerProjectsProps = {
  arranged: DrawerArrangement;
  /**
   * Decides only which rows are drawn; the headings stay, so that a closed section can be opened
   * again.
   */
  open: OpenSections;
  /** Archived ones count too: they can be found on the page of all projects. */
  hasProjects: boolean;
  /**
   * Tells the current place and the open project, and leaves the drawer for another page.
   */
  navigation: DrawerNavigation;
  menus: ProjectMenus;
  rows: ThreadRows;
};

/** What the user pinned, and the projects used last. */
export function DrawerProjects(props: DrawerProjectsProps) {
  const { arranged, open, hasProjects, navigation, menus, rows } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { pinned, recentProjects, filing } = arranged;
  useCurrentFolderOpen(arranged, navigation);

  // Serves both the pinned and the recent projects. A folder is marked while its project's page is
  // open or while it is the `heldProject` of the menus.
  const renderFolder = (project: Project) => (
    <ProjectFolder
      key={`project:${project.id}`}
      project={project}
      chats={filing.folders.get(project.id)}
      outside={filing.outside.get(project.id) ?? 0}
      place={navigation.place}
      marked={navigation.openProject === project.id || menus.heldProject === project.id}
      actions={menus.folderActions}
      {...rows}
    />
  );
  // Counts the contents, not the open state: the title must stay when the section is closed, but
  // an empty section has none.
  const hasPinned = pinned.first.length + pinned.projects.length + pinned.others.length > 0;

  return (
    <View>
      {hasPinned && (
        <SectionTitle
          title={t('drawer.pinned')}
          open={open.pinned}
          unread={pinned.unread}
          onToggle={() => toggleSection('pinned')}
        />
      )}
      {open.pinned && (
        <>
          {pinned.first.map((thread) => rows.renderThread(thread))}
          {pinned.projects.map(renderFolder)}
          {pinned.others.map((thread) => rows.renderThread(thread))}
        </>
      )}
      <SectionTitle
        title={t('drawer.projects')}
        open={open.projects}
        onToggle={() => toggleSection('projects')}
        link={
          open.projects && hasProjects
            ? {
                label: t('drawer.viewAll'),
                // Offered only while the section is open and there is a project. The route is
                // opened by the callback, so `navigation` decides when that happens.
                onPress: () => navigation.leave(() => openAppSection('/(tabs)/projects')),
              }
            : undefined
        }
      />
      {open.projects && (
        <>
          <Touchable onPress={menus.startProject} style={drawerStyles.row}>
            <View style={drawerStyles.icon}>
              <MaterialCommunityIcons name="folder-plus-outline" size={17} color={colors.textDim} />
            </View>
            <Text numberOfLines={1} style={[drawerStyles.label, { color: colors.text }]}>
              {t('projects.newProject')}
            </Text>
          </Touchable>
          {recentProjects.map(renderFolder)}
        </>
      )}
    </View>
  );
}

/**
 * Finds the project of the current page and passes it to `openFolderOfPlace`.
 */
function useCurrentFolderOpen({ listed }: DrawerArrangement, { openProject, place }: DrawerNavigation) {
  // Rooms and the assistant are left out: the search is for `chat:` places alone.
  const isChat = place?.startsWith('chat:') ?? false;
  const chat = isChat ? listed.find((thread) => placeOfThread(thread) === place) : undefined;
  // A project page wins over a chat. If the chat isn't listed yet, the project is undefined; once
  // the chat arrives, the value changes and the effect runs again.
  const project = openProject ?? (chat && projectOf(chat));
  // Runs when the place or the project changes, not at each render. Otherwise a folder that the
  // user has closed on the same page could be opened again by the next update of the list.
  useEffect(() => openFolderOfPlace(place ?? '', project), [place, project]);
}
