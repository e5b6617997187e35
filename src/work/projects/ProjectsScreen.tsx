import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect, useIsFocused } from 'expo-router';
import { useCallback, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { Project } from '@/api/endpoints/work/projects';
import { SignedInPage } from '@/auth/SignedInPage';
import { useTranslation } from '@/i18n/translation';
import { openProjectPage } from '@/navigation/openRoutes';
import { PillButton } from '@/ui/controls/PillButton';
import { DrawerButton } from '@/ui/header/DrawerButton';
import { IconButton } from '@/ui/header/IconButton';
import { PageHeading } from '@/ui/header/PageHeading';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { ListPageSearchField } from '@/ui/header/SearchField';
import { SELECT_ICON } from '@/ui/icons/menuIcons';
import { useColumn } from '@/ui/layout/contentColumn';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { CardList } from '@/ui/pages/CardList';
import { CenteredPage } from '@/ui/pages/CenteredPage';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { ListPage } from '@/ui/pages/ListPage';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SelectionActions } from '@/ui/selection/SelectionActions';
import { SelectionHeader } from '@/ui/selection/SelectionHeader';
import { useMultiSelect } from '@/ui/selection/useMultiSelect';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { screenReaderOnly } from '@/ui/text/ScreenReaderText';
import { allProjectsQuery } from '@/work/library/projectQueries';
import { ProjectDetailsSheet } from './ProjectDetailsSheet';
import { ProjectRow, type ProjectRowActions } from './ProjectRow';
import { findProjects } from './projectOrder';
import { useProjectActions } from './useProjectActions';

export const ProjectsScreen = () => <SignedInPage>{({ id }) => <Projects key={id} />}</SignedInPage>;

function Projects() {
  const { t } = useTranslation();
  const client = useQueryClient();
  const { bottom } = useSafeAreaInsets();
  const column = useColumn();
  const projects = useQuery(allProjectsQuery);
  const refresh = useCallback(() => void client.invalidateQueries({ queryKey: ['projects'] }), [client]);
  useFocusEffect(refresh);

  const [search, setSearch] = useState('');
  const [menu, setMenu] = useState<{ project: Project; anchor: MenuAnchor } | null>(null);
  const [isCreating, setCreating] = useState(false);
  const [isDeleting, setDeleting] = useState(false);
  const selection = useMultiSelect(useIsFocused());
  const { selecting, picked, toggle } = selection;
  const { menuItems, sheets, removeMany } = useProjectActions();

  const allProjects = projects.data?.projects;
  const matches = useMemo(() => findProjects(allProjects ?? [], search), [allProjects, search]);
  const pickedProjects = matches.filter(({ id }) => picked.has(id));
  const rowActions = useMemo(
    (): ProjectRowActions => ({
      press: ({ id }) => (selecting ? toggle(id) : openProjectPage(id)),
      showMenu: (project, anchor) => setMenu({ project, anchor }),
    }),
    [selecting, toggle],
  );
  const create = () => setCreating(true);

  return (
    <ListPage>
      <SelectionHeader selection={selection} keys={matches.map(({ id }) => id)}>
        <ScreenHeader
          showBack={false}
          divider={false}
          left={<DrawerButton />}
          search={
            <>
              <PageHeading style={screenReaderOnly}>{t('projects.title')}</PageHeading>
              <ListPageSearchField
                value={search}
                onChangeText={setSearch}
                placeholder={t('projects.search')}
              />
            </>
          }
          right={<IconButton name="add" label={t('projects.newProject')} onPress={create} />}
        />
      </SelectionHeader>
      <View style={[styles.feedback, column]}>
        <QueryFeedback query={projects} />
      </View>
      {allProjects?.length === 0 && <NoProjects onCreate={create} />}
      {!!allProjects?.length && (
        <CardList
          rows={matches}
          keyOf={({ id }) => id}
          renderRow={(project) => (
            <ProjectRow
              project={project}
              selecting={selecting}
              checked={picked.has(project.id)}
              actions={rowActions}
            />
          )}
          empty={<EmptyNote text={t('search.none')} />}
          selecting={selecting}
        />
      )}
      {selecting && (
        <SelectionActions
          bottom={bottom + 12}
          disabled={pickedProjects.length === 0}
          actions={[
            {
              label: t('common.delete'),
              icon: 'trash-outline',
              destructive: true,
              onPress: () => setDeleting(true),
            },
          ]}
        />
      )}
      {menu && (
        <SheetMenu
          visible
          anchor={menu.anchor}
          caption={menu.project.name ?? ''}
          items={[
            // The last item deletes the project.
            ...menuItems(menu.project).slice(0, -1),
            { label: t('select.start'), icon: SELECT_ICON, onPress: () => selection.start(menu.project.id) },
            ...menuItems(menu.project).slice(-1),
          ]}
          onClose={() => setMenu(null)}
        />
      )}
      <ProjectDetailsSheet
        visible={isCreating}
        onClose={() => setCreating(false)}
        onDone={({ id }) => {
          setCreating(false);
          refresh();
          openProjectPage(id);
        }}
      />
      <ConfirmSheet
        visible={isDeleting}
        title={t('select.deleteProjects', { count: pickedProjects.length })}
        message={t('select.deleteProjectsBody')}
        confirmLabel={t('common.delete')}
        onClose={() => setDeleting(false)}
        onConfirm={() => {
          selection.exit();
          void removeMany(pickedProjects);
        }}
      />
      {sheets}
    </ListPage>
  );
}

function NoProjects({ onCreate }: { onCreate: () => void }) {
  const { t } = useTranslation();
  return (
    <CenteredPage icon="folder-open-outline" title={t('projects.emptyTitle')} text={t('projects.emptyBody')}>
      <PillButton primary label={t('projects.newProject')} onPress={onCreate} />
    </CenteredPage>
  );
}

const styles = StyleSheet.create({
  feedback: { paddingHorizontal: 32 },
});
