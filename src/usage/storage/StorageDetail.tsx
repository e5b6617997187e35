/*
 * Lists the stored files and apps of an account, with the storage overview and automatic cleanup
 * above them. Pressing an item opens it or its menu, and in selection mode it picks the item. The
 * menu and the bar for the selection both lead to the same question, which opens as soon as
 * `itemsToDelete` is filled, and `remove` runs after it is confirmed. The picked items live in a
 * selection store that header, rows and bar share.
 */
import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { FlatList, type GestureResponderEvent, RefreshControl, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { StorageItem } from '@/api/endpoints/account/usage';
import { storageUsageQuery } from '@/cache/account/storageUsageQuery';
import { usePullToRefresh } from '@/cache/usePullToRefresh';
import { formatBytes } from '@/files/fileSize';
import { myAppsQuery } from '@/files/myApps';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { useRefetchOnFocus } from '@/navigation/useRefetchOnFocus';
import { longPressAsync } from '@/platform/screen/haptics';
import { useBackCloses } from '@/platform/screen/layers';
import { ChipTabs } from '@/ui/controls/Tabs';
import { IconButton } from '@/ui/header/IconButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { useColumn } from '@/ui/layout/contentColumn';
import { anchorFromEvent } from '@/ui/menu/menuPlacement';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { ListPage } from '@/ui/pages/ListPage';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AutoCleanup } from './AutoCleanup';
import { StorageDeleteQuestion } from './StorageDeleteQuestion';
import { StorageItemMenu, type StorageMenu } from './StorageItemMenu';
import { StorageOverview } from './StorageOverview';
import { StorageRow } from './StorageRow';
import { DeleteSelected, StorageSelectionHeader } from './StorageSelectionBars';
import { createStorageSelection } from './storageSelection';
import { itemKey, itemsOf, kindOf, type StorageTab } from './storedItems';
import { useOpenStoredItem } from './useOpenStoredItem';
import { useStorageDeletion } from './useStorageDeletion';

/**
 * Changing between the tabs within a minute doesn't load the apps again.
 */
const APPS_FRESH_MS = 60_000;

export function StorageDetail({ ownerId }: { ownerId: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const column = useColumn();
  const storage = useQuery(storageUsageQuery(ownerId));
  // Storage may have changed while another page was in front.
  useRefetchOnFocus(storageUsageQuery(ownerId).queryKey);
  const [tab, setTab] = useState<StorageTab>('files');
  // The apps are loaded when their tab is first opened. The list itself comes from the storage
  // data, and this query adds the matching app to each row, so rows can appear before it has
  // answered.
  const apps = useQuery({ ...myAppsQuery, staleTime: APPS_FRESH_MS, enabled: tab === 'apps' });
  const appsById = useMemo(() => new Map(apps.data?.map((app) => [app.id, app])), [apps.data]);
  // The function is passed, not called, so one store is created and kept for the life of the
  // screen.
  const [selection] = useState(createStorageSelection);
  // Follows the mode alone, so picking another item doesn't render the whole page again. Rows
  // receive the store itself.
  const selecting = selection.use((state) => state.selecting);
  const isInFront = useIsFocused();
  // Limited to the page in front, since otherwise going back from a page above would end the
  // selection here instead.
  useBackCloses(selecting && isInFront, selection.exit);
  const [menu, setMenu] = useState<StorageMenu | null>(null);
  // An empty list means that no question is open.
  const [itemsToDelete, setItemsToDelete] = useState<readonly StorageItem[]>([]);
  const { deleting, remove } = useStorageDeletion(ownerId);
  const openActionOf = useOpenStoredItem();

  const { data, isError, refetch } = storage;
  const pull = usePullToRefresh(refetch);
  // Items that a refresh no longer lists leave the selection, so that they are neither counted nor
  // deleted later.
  useEffect(() => {
    if (data) selection.deselectMissing(data);
  }, [data, selection]);
  const items = itemsOf(data, tab);
  // Items of an unknown kind can't be selected, so a list of nothing else has no button for it.
  const canSelectSome = items.some(kindOf);

  // The ref gives `pressItem` the latest function without making it a dependency. Otherwise each
  // new `openActionOf` would renew `renderItem` and with it the visible rows.
  const latestOpenActionOf = useRef(openActionOf);
  latestOpenActionOf.current = openActionOf;
  const showMenu = useCallback((item: StorageItem, event: GestureResponderEvent) => {
    void longPressAsync();
    setMenu({ item, anchor: anchorFromEvent(event) });
  }, []);
  const pressItem = useCallback(
    (item: StorageItem) => {
      if (selecting) return selection.toggle(item);
      // Tried in order: an item that can be opened is opened, one of a known kind shows its menu
      // without an anchor, and the press does nothing for the rest.
      const open = latestOpenActionOf.current(item);
      if (open) open();
      else if (kindOf(item)) setMenu({ item, anchor: null });
    },
    [selecting, selection],
  );
  // The length is a dependency because the last row is drawn differently: after a deletion,
  // another row takes that role. Each dependency that changes renders the visible rows again, so
  // the handlers are kept stable.
  const renderItem = useCallback(
    ({ item, index }: { item: StorageItem; index: number }) => (
      <StorageRow
        item={item}
        first={index === 0}
        last={index === items.length - 1}
        app={item.kind === 'app' ? appsById.get(item.id) : undefined}
        selection={selection}
        onPress={pressItem}
        onMenu={showMenu}
      />
    ),
    [appsById, items.length, selection, pressItem, showMenu],
  );

  // Used in two places: above the overview when a refresh fails but older data is shown, and in
  // the empty list when there is no data at all. The two conditions exclude each other.
  const feedback = <QueryFeedback query={storage} />;
  // The list keeps 96 instead of 24 below its end in selection mode, so that the last row can be
  // scrolled clear of the delete bar. A deletion from the menu waits until that sheet has closed
  // before the question opens.
  return (
    <ListPage>
      {selecting ? (
        <StorageSelectionHeader selection={selection} items={items} tab={tab} />
      ) : (
        <ScreenHeader
          title={t('settings.storage')}
          divider={false}
          oneButton
          right={
            canSelectSome && (
              <IconButton
                name="checkmark-circle-outline"
                label={t('settings.storageSelect')}
                onPress={() => selection.start()}
              />
            )
          }
        />
      )}
      <FlatList
        data={items}
        keyExtractor={itemKey}
        renderItem={renderItem}
        initialNumToRender={16}
        windowSize={9}
        refreshControl={<RefreshControl {...pull} />}
        contentContainerStyle={[styles.list, column, { paddingBottom: bottom + (selecting ? 96 : 24) }]}
        ListHeaderComponent={
          <View style={styles.head}>
            {data && isError && feedback}
            {(data || !hasLoadFailed(storage)) && (
              <>
                <SettingsGroup padded>
                  <StorageOverview storage={data} />
                </SettingsGroup>
                <AutoCleanup ownerId={ownerId} />
              </>
            )}
            <View style={styles.tabs}>
              <ChipTabs
                inset={0}
                label={t('settings.storage')}
                value={tab}
                onChange={setTab}
                tabs={[
                  { key: 'files', label: t('settings.storageFiles') },
                  { key: 'apps', label: t('settings.storageApps') },
                ]}
              />
              {data && (
                <Text style={[styles.total, { color: colors.textDim }]}>
                  {formatBytes(tab === 'files' ? data.files_bytes : data.apps_bytes)}
                </Text>
              )}
            </View>
          </View>
        }
        ListEmptyComponent={
          data ? (
            <EmptyNote
              text={t(tab === 'files' ? 'settings.storageFilesEmpty' : 'settings.storageAppsEmpty')}
            />
          ) : (
            feedback
          )
        }
      />
      {selecting && (
        <DeleteSelected
          selection={selection}
          deleting={deleting}
          bottom={bottom + 12}
          onPress={() => setItemsToDelete(selection.picked())}
        />
      )}
      <StorageItemMenu
        menu={menu}
        onOpen={menu && openActionOf(menu.item)}
        onClose={() => setMenu(null)}
        onSelect={selection.start}
        onDelete={(item) => afterSheetClose(() => setItemsToDelete([item]))}
      />
      <StorageDeleteQuestion
        items={itemsToDelete}
        onClose={() => setItemsToDelete([])}
        onConfirm={() => {
          // Closes the question at once. The list of this render is unaffected by the new state,
          // so `remove` still receives all the confirmed items.
          setItemsToDelete([]);
          void remove(itemsToDelete);
        }}
      />
    </ListPage>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, paddingHorizontal: 16, paddingTop: 8 },
  head: { gap: 16, paddingBottom: 12 },
  tabs: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    marginVertical: -5,
  },
  total: { paddingRight: 16, fontSize: 14, lineHeight: 20 },
});
