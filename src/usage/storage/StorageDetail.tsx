import { useQuery } from '@tanstack/react-query';
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { FlatList, type GestureResponderEvent, RefreshControl, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { StorageItem } from '@/api/endpoints/account/usage';
import { storageUsageQuery } from '@/cache/account/storageUsageQuery';
import { formatBytes } from '@/files/fileSize';
import { shownFileName } from '@/files/shownFileName';
import { useTranslation } from '@/i18n/translation';
import { useFreshOnFocus } from '@/navigation/useFreshOnFocus';
import { longPressAsync } from '@/platform/screen/haptics';
import { useBackCloses } from '@/platform/screen/layers';
import { UnderlineTabs } from '@/ui/controls/UnderlineTabs';
import { IconButton } from '@/ui/header/IconButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { SELECT_ICON } from '@/ui/icons/menuIcons';
import { useColumn } from '@/ui/layout/contentColumn';
import { anchorFromEvent, type MenuAnchor } from '@/ui/menu/menuPlacement';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { ListPage } from '@/ui/pages/ListPage';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { SelectionActions } from '@/ui/selection/SelectionActions';
import { SelectionBar } from '@/ui/selection/SelectionBar';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { myAppsQuery } from '@/work/library/myApps';
import { AutoCleanup } from './AutoCleanup';
import { StorageOverview } from './StorageOverview';
import { StorageRow } from './StorageRow';
import { createStorageSelection, type StorageSelection } from './storageSelection';
import { itemKey, itemsOf, kindOf, type StorageTab, sizeOf } from './storedItems';
import { useStorageDeletion, useStoredOpener } from './useStorageActions';

const APPS_FRESH_MS = 60_000;

type Menu = { item: StorageItem; anchor: MenuAnchor | null };

/** All that an account has stored, to be opened or deleted. */
export function StorageDetail({ ownerId }: { ownerId: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const column = useColumn();
  const storage = useQuery(storageUsageQuery(ownerId));
  useFreshOnFocus(storageUsageQuery(ownerId).queryKey);
  const [tab, setTab] = useState<StorageTab>('files');
  const apps = useQuery({ ...myAppsQuery, staleTime: APPS_FRESH_MS, enabled: tab === 'apps' });
  const appsById = useMemo(() => new Map(apps.data?.map((app) => [app.id, app])), [apps.data]);
  const [selection] = useState(createStorageSelection);
  const selecting = selection.use((one) => one.selecting);
  useBackCloses(selecting, selection.exit);
  const [menu, setMenu] = useState<Menu | null>(null);
  const [asked, setAsked] = useState<readonly StorageItem[]>([]);
  const [pulling, setPulling] = useState(false);
  const { deleting, remove } = useStorageDeletion(ownerId, selection);
  const openerOf = useStoredOpener();

  const { data, isError, isPending, isFetching, refetch } = storage;
  useEffect(() => {
    if (data) selection.keepOnly(data);
  }, [data, selection]);
  const items = itemsOf(data, tab);

  const newest = useRef(openerOf);
  newest.current = openerOf;
  const showMenu = useCallback((item: StorageItem, event: GestureResponderEvent) => {
    void longPressAsync();
    setMenu({ item, anchor: anchorFromEvent(event) });
  }, []);
  const press = useCallback(
    (item: StorageItem) => {
      if (selecting) return selection.toggle(item);
      const open = newest.current(item);
      if (open) open();
      else if (kindOf(item)) setMenu({ item, anchor: null });
    },
    [selecting, selection],
  );
  const renderItem = useCallback(
    ({ item }: { item: StorageItem }) => (
      <StorageRow
        item={item}
        app={item.kind === 'app' ? appsById.get(item.id) : undefined}
        selection={selection}
        onPress={press}
        onMenu={showMenu}
      />
    ),
    [appsById, selection, press, showMenu],
  );

  const feedback = (
    <SettingsFeedback
      loading={isPending}
      error={isError ? t('common.loadFailed') : undefined}
      retrying={isFetching}
      onRetry={() => void refetch()}
    />
  );
  return (
    <ListPage>
      {selecting ? (
        <PickedHeader selection={selection} items={items} tab={tab} />
      ) : (
        <ScreenHeader
          title={t('settings.storage')}
          divider={false}
          right={
            items.some(kindOf) && (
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
        refreshControl={
          <RefreshControl
            refreshing={pulling}
            onRefresh={() => {
              setPulling(true);
              void refetch().finally(() => setPulling(false));
            }}
          />
        }
        contentContainerStyle={[styles.list, column, { paddingBottom: bottom + (selecting ? 96 : 24) }]}
        ListHeaderComponent={
          <View style={styles.head}>
            {data && isError && feedback}
            {data && (
              <SettingsGroup padded>
                <StorageOverview storage={data} />
              </SettingsGroup>
            )}
            {data && <AutoCleanup ownerId={ownerId} />}
            <View style={styles.tabs}>
              <UnderlineTabs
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
            <Text style={[styles.empty, { color: colors.textDim }]}>
              {t(tab === 'files' ? 'settings.storageFilesEmpty' : 'settings.storageAppsEmpty')}
            </Text>
          ) : (
            feedback
          )
        }
      />
      {selecting && (
        <DeletePicked
          selection={selection}
          deleting={deleting}
          bottom={bottom + 12}
          onPress={() => setAsked(selection.picked())}
        />
      )}
      <ItemMenu
        menu={menu}
        open={menu && openerOf(menu.item)}
        onClose={() => setMenu(null)}
        onSelect={selection.start}
        onDelete={(item) => afterSheetClose(() => setAsked([item]))}
      />
      <DeleteQuestion
        items={asked}
        onClose={() => setAsked([])}
        onConfirm={() => {
          setAsked([]);
          void remove(asked);
        }}
      />
    </ListPage>
  );
}

type PickedHeaderProps = { selection: StorageSelection; items: readonly StorageItem[]; tab: StorageTab };

function PickedHeader({ selection, items, tab }: PickedHeaderProps) {
  const count = selection.use(({ files, apps }) => files.count + apps.count);
  const inTab = selection.use((one) => one[tab].count);
  const mayBePicked = useMemo(() => items.filter(kindOf).length, [items]);
  return (
    <SelectionBar
      count={count}
      allPicked={mayBePicked > 0 && inTab === mayBePicked}
      canPickAll={mayBePicked > 0}
      onPickAll={() => selection.toggleAll(items)}
      onClose={selection.exit}
    />
  );
}

type DeletePickedProps = {
  selection: StorageSelection;
  deleting: boolean;
  bottom: number;
  onPress: () => void;
};

function DeletePicked({ selection, deleting, bottom, onPress }: DeletePickedProps) {
  const { t } = useTranslation();
  const count = selection.use(({ files, apps }) => files.count + apps.count);
  const bytes = selection.use(({ files, apps }) => files.bytes + apps.bytes);
  const label = deleting
    ? t('settings.storageDeleting')
    : count
      ? t('settings.storageDeleteSize', { size: formatBytes(bytes) })
      : t('common.delete');
  return (
    <SelectionActions
      bottom={bottom}
      disabled={deleting || count === 0}
      actions={[{ label, icon: 'trash-outline', destructive: true, onPress }]}
    />
  );
}

type ItemMenuProps = {
  menu: Menu | null;
  open: (() => void) | null;
  onClose: () => void;
  onSelect: (item: StorageItem) => void;
  onDelete: (item: StorageItem) => void;
};

function ItemMenu({ menu, open, onClose, onSelect, onDelete }: ItemMenuProps) {
  const { t } = useTranslation();
  const item = menu?.item;
  const leadsToChat = item?.kind === 'imported_chat' || item?.kind === 'attachment';
  return (
    <SheetMenu
      visible={menu !== null}
      anchor={menu?.anchor}
      title={shownFileName(item?.name)}
      onClose={onClose}
      items={
        item
          ? [
              ...(open
                ? [
                    {
                      label: t(leadsToChat ? 'settings.storageOpenChat' : 'settings.storageOpen'),
                      icon: 'open-outline' as const,
                      onPress: () => afterSheetClose(open),
                    },
                  ]
                : []),
              { label: t('settings.storageSelect'), icon: SELECT_ICON, onPress: () => onSelect(item) },
              {
                label: t('common.delete'),
                icon: 'trash-outline',
                destructive: true,
                onPress: () => onDelete(item),
              },
            ]
          : []
      }
    />
  );
}

type DeleteQuestionProps = { items: readonly StorageItem[]; onClose: () => void; onConfirm: () => void };

function DeleteQuestion({ items, onClose, onConfirm }: DeleteQuestionProps) {
  const { t } = useTranslation();
  const [first] = items;
  const count = items.length;
  return (
    <ConfirmSheet
      visible={first !== undefined}
      title={
        count === 1 && first
          ? t(kindOf(first)?.question ?? 'settings.storageDeleteItem')
          : t('settings.storageDeleteMany', { count })
      }
      message={
        count === 1
          ? shownFileName(first?.name)
          : t('settings.storageDeleteManyNote', { size: formatBytes(sizeOf(items)) })
      }
      messageLines={count === 1 ? 2 : undefined}
      confirmLabel={t('common.delete')}
      destructive
      onClose={onClose}
      onConfirm={onConfirm}
    />
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, paddingHorizontal: 16, paddingTop: 8 },
  head: { gap: 16 },
  tabs: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  total: { fontSize: 14, lineHeight: 20 },
  empty: { paddingVertical: 48, fontSize: 16, lineHeight: 22, textAlign: 'center' },
});
