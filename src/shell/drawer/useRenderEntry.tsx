import { useEffect } from 'react';
import { View } from 'react-native';
import type { ThreadsPage } from '@/conversations/threads/threadRecords';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { openAppSection } from '@/navigation/openRoutes';
import { Touchable } from '@/ui/controls/Touchable';
import { MaterialCommunityIcons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { projectOf } from '@/work/projects/projectOrder';
import type { DrawerArrangement } from './arrangeDrawer';
import type { DrawerEntry, OpenSections } from './drawerEntries';
import { placeOfThread } from './drawerPlaces';
import { drawerStyles } from './drawerStyles';
import { toggleSection } from './openSections';
import { ProjectFolder } from './projects/ProjectFolder';
import { openFolderOfPlace } from './projects/useOpenFolders';
import type { ProjectMenus } from './projects/useProjectMenus';
import { RemoteHistoryNotice } from './RemoteHistoryNotice';
import { ListTitle, SectionTitle } from './SectionTitle';
import { UnsentRow } from './threads/UnsentRow';
import type { ThreadRows } from './threads/useThreadRows';
import type { DrawerNavigation } from './useDrawerNavigation';

type RenderEntryOptions = {
  arranged: DrawerArrangement;
  openSections: OpenSections;
  hasProjects: boolean;
  remoteHistory: ThreadsPage['remote'];
  userId: string;
  navigation: DrawerNavigation;
  menus: ProjectMenus;
  rows: ThreadRows;
};

const COPY = {
  'zh-CN': { recents: '最近' },
  'zh-TW': { recents: '最近' },
  en: { recents: 'Recents' },
};

export function useRenderEntry(options: RenderEntryOptions) {
  const { arranged, openSections, hasProjects, remoteHistory, userId, navigation, menus, rows } = options;
  const { t } = useTranslation();
  const copy = useCopy(COPY);
  useCurrentFolderOpen(arranged, navigation);

  return (entry: DrawerEntry) => {
    switch (entry.kind) {
      case 'thread':
        return rows.renderThread(entry.thread);
      case 'unsent':
        return <UnsentRow unsent={entry.unsent} userId={userId} leave={navigation.leave} />;
      case 'project': {
        const { project } = entry;
        return (
          <ProjectFolder
            project={project}
            chats={arranged.folders.chats.get(project.id)}
            pinnedOutside={arranged.folders.pinnedOutside.get(project.id) ?? 0}
            currentPlace={navigation.currentPlace}
            highlighted={navigation.openProject === project.id || menus.menuProject === project.id}
            actions={menus.folderActions}
            {...rows}
          />
        );
      }
      case 'pinned':
        return (
          <SectionTitle
            title={t('drawer.pinned')}
            open={openSections.pinned}
            unread={arranged.pinnedUnread}
            onToggle={() => toggleSection('pinned')}
          />
        );
      case 'projects':
        return (
          <SectionTitle
            title={t('drawer.projects')}
            open={openSections.projects}
            onToggle={() => toggleSection('projects')}
            link={
              openSections.projects && hasProjects
                ? {
                    label: t('drawer.viewAll'),
                    onPress: () => navigation.leave(() => openAppSection('/(tabs)/projects')),
                  }
                : undefined
            }
          />
        );
      case 'new project':
        return <NewProjectRow onPress={menus.startProject} />;
      case 'recents':
        return <ListTitle>{copy.recents}</ListTitle>;
      case 'remote history notice':
        return <RemoteHistoryNotice remote={remoteHistory} ownerId={userId} />;
    }
  };
}

function NewProjectRow({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Touchable onPress={onPress} style={drawerStyles.row}>
      <View style={drawerStyles.icon}>
        <MaterialCommunityIcons name="folder-plus-outline" size={17} color={colors.textDim} />
      </View>
      <Text numberOfLines={1} style={[drawerStyles.label, { color: colors.text }]}>
        {t('projects.newProject')}
      </Text>
    </Touchable>
  );
}

/** Opens the folder of the project whose page or chat is open. */
function useCurrentFolderOpen(
  { listed }: DrawerArrangement,
  { openProject, currentPlace }: DrawerNavigation,
) {
  const isChat = currentPlace?.startsWith('chat:') ?? false;
  const chat = isChat ? listed.find((thread) => placeOfThread(thread) === currentPlace) : undefined;
  const project = openProject ?? (chat && projectOf(chat));
  useEffect(() => openFolderOfPlace(currentPlace ?? '', project), [currentPlace, project]);
}
