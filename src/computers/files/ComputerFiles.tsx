import { useLocalSearchParams, useRouter } from 'expo-router';
import { useCallback, useRef, useState } from 'react';
import { FlatList, type GestureResponderEvent, RefreshControl, StyleSheet, View } from 'react-native';
import type { ComputerEntry } from '@/api/endpoints/devices/computers';
import { SignedInPage } from '@/auth/SignedInPage';
import { usePullToRefresh } from '@/cache/usePullToRefresh';
import { FolderPathBar } from '@/files/FolderPathBar';
import { parentOf, partsOf } from '@/files/folderPaths';
import { shownFileName } from '@/files/shownFileName';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { asHref, pushPage } from '@/navigation/openRoutes';
import { Spinner } from '@/ui/controls/Spinner';
import { UnderlineTabs } from '@/ui/controls/Tabs';
import { IconButton } from '@/ui/header/IconButton';
import { ListPageSearchField } from '@/ui/header/SearchField';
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
  readFolderPlace,
  routeBackTo,
  routeInto,
  type ShownInFolder,
} from './folderSteps';
import { useFileActions } from './useFileActions';
import { useFolderList } from './useFolderList';
import { useScrollToMarked } from './useScrollToMarked';

type FilesParams = {
  path?: string;
  sort?: string;
  stack?: string;
  root?: string;
  title?: string;
  focus?: string;
};

const SORT_NAMES: Readonly<Record<ComputerSort, TextKey>> = {
  modified: 'computer.sortModified',
  name: 'computer.sortName',
  size: 'computer.sortSize',
};
const WIDEST = 1000;

export const ComputerFiles = () => (
  <SignedInPage>{(user) => <ComputerFilesContent key={user.id} ownerId={user.id} />}</SignedInPage>
);

function ComputerFilesContent({ ownerId }: { ownerId: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const column = useColumn(WIDEST);
  const rowHeight = useComputerRowHeight();
  const params = useLocalSearchParams<FilesParams>();
  const place = readFolderPlace(params);
  const { path, sort } = place;
  const [view, setView] = useState<'recent' | 'all'>(
    params.sort === 'size' || params.focus ? 'all' : 'recent',
  );
  const [typed, setTyped] = useState('');
  const files = useFolderList({ ownerId, place, recentOnly: view === 'recent', typed });
  const { first, showsRecent, isSearching } = files;
  const listView = useScrollToMarked(files.list, params.focus, files.readMore);
  const largestBytes = first?.max_open_bytes ?? 0;
  const actions = useFileActions({ ownerId, root: first?.root ?? '', largestBytes });
  const [menu, setMenu] = useState<{ entry: ComputerEntry; anchor: MenuAnchor | null } | null>(null);
  const [isSorting, setSorting] = useState(false);

  const title = params.title || first?.title || '';
  const enter = (folder: string, shown: ShownInFolder) => pushPage(routeInto(place, folder, shown));
  const open = (entry: ComputerEntry) =>
    entry.dir ? enter(entry.path, { title: entry.title }) : void actions.open(entry);
  const goBackTo = (folder: string) => {
    const way = routeBackTo(place, folder);
    if ('instead' in way) router.replace(asHref(way.instead));
    else if (way.close) router.dismiss(way.close);
  };
  const pull = usePullToRefresh(files.readAgain);
  // The functions stay the same on every render, so that typing doesn't render all rows.
  const newestOpen = useRef(open);
  newestOpen.current = open;
  const openEntry = useCallback((entry: ComputerEntry) => newestOpen.current(entry), []);
  const openMenu = useCallback(
    (entry: ComputerEntry, event: GestureResponderEvent) =>
      setMenu({ entry, anchor: anchorFromEvent(event) }),
    [],
  );

  const menuOf = (entry: ComputerEntry): MenuItem[] => {
    const icon = entry.dir ? 'folder-open-outline' : 'eye-outline';
    const folder = parentOf(entry.path);
    const ofFile: MenuItem[] = [
      { label: t('computer.share'), icon: 'share-outline', onPress: () => void actions.share(entry) },
      {
        label: t('computer.saveToLibrary'),
        icon: 'library-outline',
        onPress: () => void actions.saveToLibrary(entry),
      },
    ];
    const around: MenuItem = {
      label: t('computer.showInFolder'),
      icon: 'folder-outline',
      onPress: () => enter(folder, { focus: entry.path }),
    };
    return [
      { label: t('computer.open'), icon, onPress: () => open(entry) },
      ...(entry.dir ? [] : ofFile),
      ...(folder === path ? [] : [around]),
      { label: t('computer.copyPath'), icon: 'copy-outline', onPress: () => void actions.copyPath(entry) },
    ];
  };

  return (
    <SettingsScreen
      // A link can set any title, so the title is cleaned like a file name.
      title={path && (title || first) ? shownFileName(title || partsOf(path).at(-1)) : t('computer.files')}
      right={
        !isSearching &&
        !showsRecent && (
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
              value={typed}
              onChangeText={setTyped}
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
              namesFolder={isSearching || showsRecent}
              isTooLarge={largestBytes > 0 && (item.size ?? 0) > largestBytes}
              isMarked={item.path === params.focus}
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
          onEndReached={files.readMore}
          onEndReachedThreshold={0.4}
          refreshControl={<RefreshControl {...pull} />}
          ListHeaderComponent={<State files={files} />}
          ListFooterComponent={
            <View style={styles.foot}>
              {files.isReadingMore && <Spinner />}
              {files.note !== '' && (
                <Text style={[styles.note, { color: colors.textDim }]}>{files.note}</Text>
              )}
            </View>
          }
        />
      </View>
      <SheetMenu
        visible={isSorting}
        title={t('computer.sort')}
        items={COMPUTER_SORTS.map((one) => ({
          label: t(SORT_NAMES[one]),
          selected: one === sort,
          onPress: () => router.setParams({ sort: one }),
        }))}
        onClose={() => setSorting(false)}
      />
      <SheetMenu
        visible={menu !== null}
        anchor={menu?.anchor}
        caption={menu?.entry.path}
        items={menu ? menuOf(menu.entry) : []}
        onClose={() => setMenu(null)}
      />
    </SettingsScreen>
  );
}

function State({ files }: { files: ReturnType<typeof useFolderList> }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { hasFailed, isGone, isWaiting, emptyText, readAgain } = files;
  const dim = { color: colors.textDim };
  return (
    <View style={styles.state}>
      {hasFailed && isGone && <Text style={[styles.note, dim]}>{t('computer.folderMissing')}</Text>}
      {hasFailed && !isGone && (
        <SettingsFeedback error={t('common.loadFailed')} onRetry={() => void readAgain()} />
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
  note: { fontSize: 13, lineHeight: 19, textAlign: 'center' },
});
