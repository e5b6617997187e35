/*
 * Shows a sheet of actions for one stored item: open, select and delete. The caller owns the
 * state: a non-null `menu` makes the sheet visible and supplies its item and anchor, and the
 * choice goes back through the callbacks.
 */
import type { StorageItem } from '@/api/endpoints/account/usage';
import { shownFileName } from '@/files/shownFileName';
import { useTranslation } from '@/i18n/translation';
import { SELECT_ICON } from '@/ui/icons/menuIcons';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';

export type StorageMenu = { item: StorageItem; anchor: MenuAnchor | null };

type StorageItemMenuProps = {
  /**
   * Null hides the sheet; the title then gets an undefined name and the list of actions is empty.
   */
  menu: StorageMenu | null;
  /** Null if the item can't be opened. */
  onOpen: (() => void) | null;
  onClose: () => void;
  onSelect: (item: StorageItem) => void;
  onDelete: (item: StorageItem) => void;
};

export function StorageItemMenu({ menu, onOpen, onClose, onSelect, onDelete }: StorageItemMenuProps) {
  const { t } = useTranslation();
  const item = menu?.item;
  // Picks the wording of the open action: an imported chat or an attachment gets the chat label, a
  // note the general one.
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
              ...(onOpen
                ? [
                    {
                      label: t(leadsToChat ? 'settings.storageOpenChat' : 'settings.storageOpen'),
                      icon: 'open-outline' as const,
                      // Goes through `afterSheetClose`, unlike selecting and deleting, which call
                      // back directly on press.
                      onPress: () => afterSheetClose(onOpen),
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
