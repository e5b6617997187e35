/*
 * Supplies the bar above the list and the delete button below it while items are being selected.
 * Both read their sums from the shared selection, which spans the two tabs, so they show totals
 * for files and apps together. Only picking all is limited to the open tab.
 */
import { useMemo } from 'react';
import type { StorageItem } from '@/api/endpoints/account/usage';
import { formatBytes } from '@/files/fileSize';
import { useTranslation } from '@/i18n/translation';
import { SelectionActions } from '@/ui/selection/SelectionActions';
import { SelectionBar } from '@/ui/selection/SelectionBar';
import type { StorageSelection } from './storageSelection';
import { kindOf, type StorageTab } from './storedItems';

type StorageSelectionHeaderProps = {
  selection: StorageSelection;
  items: readonly StorageItem[];
  tab: StorageTab;
};

export function StorageSelectionHeader({ selection, items, tab }: StorageSelectionHeaderProps) {
  const count = selection.use(({ files, apps }) => files.count + apps.count);
  // Compared with the selectable items of the same tab, so `items` must be that tab's whole list.
  // With 2 files and 1 app picked and 2 selectable files, the bar counts 3 and the files tab still
  // shows as fully picked.
  const selectedInTab = selection.use((state) => state[tab].count);
  // Items of an unknown kind can't be selected.
  const selectableCount = useMemo(() => items.filter(kindOf).length, [items]);
  return (
    <SelectionBar
      count={count}
      allPicked={selectableCount > 0 && selectedInTab === selectableCount}
      canPickAll={selectableCount > 0}
      onPickAll={() => selection.toggleAll(items)}
      onClose={selection.exit}
    />
  );
}

type DeleteSelectedProps = {
  selection: StorageSelection;
  deleting: boolean;
  bottom: number;
  onPress: () => void;
};

export function DeleteSelected({ selection, deleting, bottom, onPress }: DeleteSelectedProps) {
  const { t } = useTranslation();
  const count = selection.use(({ files, apps }) => files.count + apps.count);
  const bytes = selection.use(({ files, apps }) => files.bytes + apps.bytes);
  // Tests the count rather than the bytes, so picked items of zero size still get the label with a
  // size.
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
