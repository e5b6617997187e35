/*
 * Shows a folder of the cloud computer as a page, with search and a tab of recent files at the
 * root. The route's params say which folder is open, and they also count the folder screens below,
 * so that the path bar can close screens instead of piling up new ones. `useFolderList` turns the
 * place, the tab and the search text into one list, and `useFileActions` carries out what the rows
 * and the menu ask for. The first page loaded also brings the root path and the size limit that
 * those actions need.
 */
import { useLocalSearchParams, useRouter } from 'expo-router';
import { useCallback, useRef, useState } from 'react';
import { FlatList, type GestureResponderEvent, RefreshControl, StyleSheet, View } from 'react-native';
import type { ComputerEntry } from '@/api/endpoints/devices/computers';
import { SignedInPage } from '@/auth/SignedInPage';
import { usePullToRefresh } from '@/cache/usePullToRefresh';
import { FolderPathBar } from '@/files/FolderPathBar';
import { parentOf, pathParts } from '@/files/folderPaths';
import { shownFileName } from '@/files/shownFileName';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { asHref, pushPage } from '@/navigation/openRoutes';
import { Spinner } from '@/ui/controls/Spinner';
import { UnderlineTabs } from '@/ui/controls/Tabs';
import { IconButton } from '@/ui/header/IconButton';
import { ListPageSearchField } from '@/ui/header/SearchField';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { useColumn } from '@/ui/layout/contentColumn';
import { anchorFromEvent, type MenuAnchor } from '@/ui/menu/menuPlacement';
import { type MenuItem, SheetMenu } from '@/ui/menu/SheetMenu';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { SettingsScreen } from '@/ui/pages/SettingsScreen';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ComputerFileRow, useComputerRowHeight } from './ComputerFileRow';
import {
  COMPUTER_SORTS,
  type ComputerSort,
  type FolderRouteExtras,
  readFolderPlace,
  routeToFolder,
  stepBackTo,
} from './folderNavigation';
import { useFileActions } from './useFileActions';
import { useFolderList } from './useFolderList';
import { useScrollToHighlighted } from './useScrollToHighlighted';

type FilesParams = {
  /** Folder, relative to the computer's work folder. */
  path?: string;
  /**
   * Orders a folder's list. A page opened with "size" also starts on the tab with all files.
   */
  sort?: string;
  /** `stack` and `root` tell which folders are open on the screens below; see `FolderPlace`. */
  stack?: string;
  root?: string;
  /**
   * Wins over the title that the first page brings, so a known name shows before anything has
   * loaded.
   */
  title?: string;
  /** Path of the file to scroll to and highlight. */
  focus?: string;
};

/**
 * Typed by `ComputerSort`, so a newly added order doesn't compile until it has a name here.
 */
const SORT_NAMES: Readonly<Record<ComputerSort, TextKey>> = {
  modified: 'computer.sortModified',
  name: 'computer.sortName',
  size: 'computer.sortSize',
};
const MAX_WIDTH = 1000;

/**
 * The key remounts the page when the account changes, so one user's search text, tab and open menu
 * don't carry over to another.
 */
export const ComputerFiles = () => (
  <SignedInPage>{(user) => <ComputerFilesContent key={user.id} ownerId={user.id} />}</SignedInPage>
);

function ComputerFilesContent({ ownerId }: { ownerId: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const column = useColumn(MAX_WIDTH);
  const rowHeight = useComputerRowHeight();
  const params = useLocalSearchParams<FilesParams>();
  // Derived anew from the route on every render, so a param changed by the sort menu takes effect
  // without any state here.
  const place = readFolderPlace(params);
  const { path, sort } = place;
  // Read on the first render only: sorting by size later doesn't switch the tab. A file to
  // highlight starts on all files, as it needn't be among the recent ones.
  const [view, setView] = useState<'recent' | 'all'>(
    params.sort === 'size' || params.focus ? 'all' : 'recent',
  );
  const [searchText, setSearchText] = useState('');
  // The tab is passed on as a preference. The sort button and the folder names in the rows follow
  // `isRecentList`, which tells what the list holds, rather than `view`.
  const files = useFolderList({ ownerId, place, prefersRecent: view === 'recent', searchText });
  const { firstPage, isRecentList, isSearching } = files;
  const listView = useScrollToHighlighted(files.list, params.focus, files.loadMore);
  // Stays 0 until the first page is there. Both the rows and the file actions take 0 as "no
  // limit".
  const maxOpenBytes = firstPage?.max_open_bytes ?? 0;
  const actions = useFileActions({ ownerId, rootPath: firstPage?.root ?? '', maxOpenBytes });
  // Entry and anchor are kept together, so an open menu always has its entry; null means closed.
  const [menu, setMenu] = useState<{ entry: ComputerEntry; anchor: MenuAnchor | null } | null>(null);
  const [isSorting, setSorting] = useState(false);

  const title = params.title || firstPage?.title || '';
  // Puts a new screen on top of this one. The route counts on from `place`, which is what later
  // lets `goBackTo` find its way down.
  const openFolder = (folder: string, shown: FolderRouteExtras) =>
    pushPage(routeToFolder(place, folder, shown));
  const open = (entry: ComputerEntry) =>
    entry.dir ? openFolder(entry.path, { title: entry.title }) : void actions.open(entry);
  // In "a/b/c", with both parent folders open below, choosing "a" closes two screens. If the
  // folder isn't open below, its route takes the place of this screen. Choosing the folder already
  // shown gives 0 screens, and nothing happens.
  const goBackTo = (folder: string) => {
    const step = stepBackTo(place, folder);
    if ('replaceWith' in step) router.replace(asHref(step.replaceWith));
    else if (step.closeScreens) router.dismiss(step.closeScreens);
  };
  const refreshProps = usePullToRefresh(files.refetch);
  // The functions stay the same on every render, so that typing doesn't render all rows.
  const latestOpen = useRef(open);
  // Renewed on each render, because `openEntry` never changes: without this, rows would keep
  // opening entries with the place and size limit of the first render.
  latestOpen.current = open;
  const openEntry = useCallback((entry: ComputerEntry) => latestOpen.current(entry), []);
  const openMenu = useCallback(
    (entry: ComputerEntry, event: GestureResponderEvent) =>
      setMenu({ entry, anchor: anchorFromEvent(event) }),
    [],
  );

  // Folders can't be shared or saved, so they get only the items for opening, showing and copying
  // the path.
  const menuItemsOf = (entry: ComputerEntry): MenuItem[] => {
    const icon = entry.dir ? 'folder-open-outline' : 'eye-outline';
    const folder = parentOf(entry.path);
    const fileItems: MenuItem[] = [
      { label: t('computer.share'), icon: 'share-outline', onPress: () => void actions.share(entry) },
      {
        label: t('computer.saveToLibrary'),
        icon: 'library-outline',
        onPress: () => void actions.saveToLibrary(entry),
      },
    ];
    // Offered only if the entry lies in another folder than the one on screen, as search results
    // and recent files may. "a/b.txt" has the item when listed at the root, but not inside "a".
    const showInFolder: MenuItem = {
      label: t('computer.showInFolder'),
      icon: 'folder-outline',
      // `focus` makes the new screen scroll to the entry and highlight it.
      onPress: () => openFolder(folder, { focus: entry.path }),
    };
    return [
      { label: t('computer.open'), icon, onPress: () => open(entry) },
      ...(entry.dir ? [] : fileItems),
      ...(folder === path ? [] : [showInFolder]),
      { label: t('computer.copyPath'), icon: 'copy-outline', onPress: () => void actions.copyPath(entry) },
    ];
  };

  // Until a title or the first page is there, a folder's page carries the general heading; the
  // last part of the path serves only if the loaded page has no title. Sorting is hidden for
  // search results and recent files. `getItemLayout` relies on rows being exactly `rowHeight`
  // high: at 64 points, row 10 gets the offset 640. An entry without a size counts as 0 bytes and
  // so isn't marked too large.
  return (
    <SettingsScreen
      // A link can set any title, so the title is cleaned like a file name.
      title={
        path && (title || firstPage) ? shownFileName(title || pathParts(path).at(-1)) : t('computer.files')
      }
      right={
        !isSearching &&
        !isRecentList && (
          <IconButton name="swap-vertical" label={t('computer.sort')} onPress={() => setSorting(true)} />
        )
      }
    >
      <View style={[styles.fill, column]}>
        {path ? (
          <FolderPathBar name={t('computer.cloudComputer')} path={path} title={title} onOpen={goBackTo} />
        ) : (
          <View style={styles.search}>
            <ListPageSearchField
              value={searchText}
              onChangeText={setSearchText}
              placeholder={t('computer.searchFiles')}
            />
          </View>
        )}
        {!path && !isSearching && files.hasRecent && (
          <UnderlineTabs
            value={view}
            onChange={setView}
            tabs={[
              { key: 'recent', label: t('computer.recent') },
              { key: 'all', label: t('computer.all') },
            ]}
          />
        )}
        <FlatList
          ref={listView}
          data={files.list}
          keyExtractor={(entry) => entry.path}
          renderItem={({ item }) => (
            <ComputerFileRow
              entry={item}
              showsFolder={isSearching || isRecentList}
              isTooLarge={maxOpenBytes > 0 && (item.size ?? 0) > maxOpenBytes}
              isHighlighted={item.path === params.focus}
              onOpen={openEntry}
              onMenu={openMenu}
            />
          )}
          getItemLayout={(_, index) => ({
            length: rowHeight,
            offset: rowHeight * index,
            index,
          })}
          initialNumToRender={16}
          maxToRenderPerBatch={10}
          windowSize={9}
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode={dismissOnDrag}
          onEndReached={files.loadMore}
          onEndReachedThreshold={0.4}
          refreshControl={<RefreshControl {...refreshProps} />}
          ListHeaderComponent={<ListStatus files={files} />}
          ListFooterComponent={
            <View style={styles.foot}>
              {files.isLoadingMore && <Spinner />}
              {files.footnote !== '' && (
                <Text style={[styles.footnote, { color: colors.textDim }]}>{files.footnote}</Text>
              )}
            </View>
          }
        />
      </View>
      <SheetMenu
        visible={isSorting}
        title={t('computer.sort')}
        items={COMPUTER_SORTS.map((option) => ({
          label: t(SORT_NAMES[option]),
          selected: option === sort,
          // Changes the params of this screen and opens no new one, so the stack counts stay
          // right. Folders opened from here inherit the order.
          onPress: () => router.setParams({ sort: option }),
        }))}
        onClose={() => setSorting(false)}
      />
      <SheetMenu
        visible={menu !== null}
        anchor={menu?.anchor}
        caption={menu?.entry.path}
        items={menu ? menuItemsOf(menu.entry) : []}
        onClose={() => setMenu(null)}
      />
    </SettingsScreen>
  );
}

/**
 * Sits above the rows as the list's header, so a failure can show together with entries that are
 * already loaded. A missing folder gets a plain note without a retry button, unlike other
 * failures.
 */
function ListStatus({ files }: { files: ReturnType<typeof useFolderList> }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { hasFailed, isGone, isWaiting, emptyText, refetch } = files;
  const dim = { color: colors.textDim };
  return (
    <View style={styles.state}>
      {hasFailed && isGone && <Text style={[styles.footnote, dim]}>{t('computer.folderMissing')}</Text>}
      {hasFailed && !isGone && (
        <SettingsFeedback error={t('common.loadFailed')} onRetry={() => void refetch()} />
      )}
      {isWaiting && <Spinner />}
      {emptyText !== '' && <EmptyNote text={emptyText} />}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  search: { flexDirection: 'row', justifyContent: 'center', paddingHorizontal: 16, paddingVertical: 6 },
  state: { paddingHorizontal: 16, paddingTop: 8 },
  foot: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 48, gap: 12 },
  footnote: { fontSize: 13, lineHeight: 19, textAlign: 'center' },
});
