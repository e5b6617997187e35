import { pushPage } from '@/navigation/openRoutes';
import { type MenuItem, SheetMenu } from '@/ui/menu/SheetMenu';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { sortWorks, useFilesTabView } from './filesTabView';
import type { FilesTab } from './useFilesTab';
import { useWorksCopy } from './worksCopy';

export function SortAndFilterMenu({ tab }: { tab: FilesTab }) {
  const copy = useWorksCopy();
  const { sortBy } = useFilesTabView();
  const { sheet } = tab;
  const isOpen = sheet?.type === 'sortAndFilter';
  const sorts = [
    ['recent', copy.sortRecent],
    ['modified', copy.sortModified],
    ['title', copy.sortTitle],
  ] as const;
  const items: MenuItem[] = [
    ...sorts.map(([sort, label]) => ({
      section: copy.sortLabel,
      label,
      selected: sort === sortBy,
      onPress: () => sortWorks(sort),
    })),
    {
      section: copy.filterSection,
      label: copy.sharedTitle,
      selected: tab.sharedOnly,
      onPress: tab.toggleShared,
    },
    {
      section: copy.filterSection,
      label: copy.sourceMenu,
      selected: tab.effectiveSource !== null,
      onPress: () => afterSheetClose(tab.openSourcePicker),
    },
    {
      section: copy.cloudSection,
      label: copy.browse,
      icon: 'folder-open-outline',
      onPress: () => pushPage('/computer-files'),
    },
  ];
  return (
    <SheetMenu
      visible={isOpen}
      anchor={isOpen ? sheet.anchor : null}
      items={items}
      onClose={tab.closeSheet}
    />
  );
}
