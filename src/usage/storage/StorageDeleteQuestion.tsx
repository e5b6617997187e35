/*
 * Asks for confirmation before stored items are deleted, and leaves the deletion to its caller.
 * The list is also the switch: the sheet is visible while it has an item.
 */
import type { StorageItem } from '@/api/endpoints/account/usage';
import { formatBytes } from '@/files/fileSize';
import { shownFileName } from '@/files/shownFileName';
import { useTranslation } from '@/i18n/translation';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { kindOf, sizeOf } from './storedItems';

type StorageDeleteQuestionProps = {
  items: readonly StorageItem[];
  onClose: () => void;
  onConfirm: () => void;
};

export function StorageDeleteQuestion({ items, onClose, onConfirm }: StorageDeleteQuestionProps) {
  const { t } = useTranslation();
  // A single item is named, with a question that fits its kind, or a general one if the kind is
  // unknown. Several are summed up by count and total size.
  const [first] = items;
  const count = items.length;
  return (
    <ConfirmSheet
      visible={first !== undefined}
      title={
        count === 1 && first
          ? t(kindOf(first)?.deleteQuestion ?? 'settings.storageDeleteItem')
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
