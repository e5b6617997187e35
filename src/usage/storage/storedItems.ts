/*
 * Defines what the storage screens know about stored items: how each kind is labelled, drawn and
 * deleted, how an item is identified, and how the usage looks once items are gone. One table holds
 * the kinds, and a lookup that finds nothing there is what marks an item as unknown. The remaining
 * functions are pure calculations on the usage data.
 */
import { api } from '@/api/api';
import type { StorageItem, StorageUsage } from '@/api/endpoints/account/usage';
import { fileCardKind, fileExtOf } from '@/files/cards/fileCardNames';
import { relTime } from '@/i18n/dateLabels';
import type { UiLanguage } from '@/i18n/languages';
import type { TextKey, Translate } from '@/i18n/translation';
import { parseTs } from '@/lib/timestamps';
import type { IconName } from '@/ui/icons/Ionicons';
import { amountOf } from '@/usage/credits/creditAmounts';

type Kind = {
  /** Undefined for files, which are labelled by their extension. */
  label?: TextKey;
  /**
   * Undefined for files and attachments, whose tile is drawn by file art instead.
   */
  glyph?: IconName;
  deleteQuestion: TextKey;
  /**
   * The owner's id is passed to all of them, but only the calls for attachments and history
   * imports use it.
   */
  remove: (id: string, ownerId: string) => Promise<unknown>;
};

/**
 * A new kind needs an entry here to become selectable and deletable. If other cached lists contain
 * it, they must also be named in `storageDeletion.ts`.
 */
const KINDS = new Map<string | null | undefined, Kind>([
  [
    'file',
    { deleteQuestion: 'settings.storageDeleteFile', remove: (file_id) => api.kbDeleteItem({ file_id }) },
  ],
  [
    'attachment',
    {
      deleteQuestion: 'settings.storageDeleteFile',
      remove: (id, ownerId) => api.deleteStorageAttachment(id, { ownerId }),
    },
  ],
  [
    'note',
    {
      label: 'settings.storageKindNote',
      glyph: 'reader-outline',
      deleteQuestion: 'settings.storageDeleteItem',
      remove: (id) => api.deleteNote(id),
    },
  ],
  [
    'history_import',
    {
      label: 'settings.storageKindImport',
      glyph: 'archive-outline',
      deleteQuestion: 'settings.storageDeleteItem',
      remove: (id, ownerId) => api.deleteHistoryImport(id, { ownerId }),
    },
  ],
  [
    'imported_chat',
    {
      label: 'settings.storageKindImportedChat',
      glyph: 'chatbubbles-outline',
      deleteQuestion: 'settings.storageDeleteItem',
      remove: (id) => api.deleteConversation(id),
    },
  ],
  [
    'app',
    {
      label: 'fileCard.kind_app',
      glyph: 'apps-outline',
      deleteQuestion: 'settings.storageDeleteApp',
      remove: (id) => api.deleteApp(id),
    },
  ],
]);

/**
 * Undefined for kinds that this version of the app doesn't know. Such items are shown, but can't be selected
 * or deleted.
 */
export const kindOf = ({ kind }: StorageItem): Kind | undefined => KINDS.get(kind);

/**
 * Includes the kind because ids can repeat between kinds: a note and a file may both have the id
 * 1.
 */
export const itemKey = ({ kind, id }: StorageItem): string => `${kind}:${id}`;

export type StorageTab = 'files' | 'apps';

/**
 * Gives an empty list while the usage is loading or if the server sent no list.
 */
export const itemsOf = (storage: StorageUsage | undefined, tab: StorageTab): readonly StorageItem[] =>
  (tab === 'files' ? storage?.file_items : storage?.app_items) ?? [];

export const sizeOf = (items: readonly StorageItem[]) =>
  items.reduce((sum, { bytes }) => sum + amountOf(bytes), 0);

/**
 * Joins the kind, the time of the last change and the place, leaving out empty parts. An unknown
 * kind has no label, so its subtitle starts with the time.
 */
export function itemSubtitle(item: StorageItem, t: Translate, language: UiLanguage): string {
  const { kind, name, updated_at, folder } = item;
  const isFile = kind === 'file' || kind === 'attachment';
  const label = kindOf(item)?.label;
  const kindText = isFile ? t(`fileCard.kind_${fileCardKind(fileExtOf(name ?? ''))}`) : label && t(label);
  // A file shows its innermost folder: `Work/Reports/` gives `Reports`, since empty segments are
  // dropped. An attachment shows a fixed text, and other kinds show no place.
  const placeText =
    kind === 'attachment'
      ? t('settings.storageKindAttachment')
      : kind === 'file'
        ? folder?.split('/').filter(Boolean).at(-1)
        : '';
  return [kindText, relTime(parseTs(updated_at)?.getTime() ?? 0, language), placeText]
    .filter(Boolean)
    .join(' · ');
}

/**
 * Returns a copy and leaves the cached object untouched. Keys that aren't in the lists free
 * nothing, so applying the same deletion to an already reduced usage doesn't subtract it twice.
 */
export function withoutItems(storage: StorageUsage, deletedKeys: ReadonlySet<string>): StorageUsage {
  const freedBytesIn = (tab: StorageTab) =>
    sizeOf(itemsOf(storage, tab).filter((item) => deletedKeys.has(itemKey(item))));
  const [files, apps] = [freedBytesIn('files'), freedBytesIn('apps')];
  // Stops at 0, because the recorded totals may be smaller than the sum of the items.
  const reduced = (bytes: unknown, freed: number) => Math.max(0, amountOf(bytes) - freed);
  const remainingItems = (tab: StorageTab) =>
    itemsOf(storage, tab).filter((item) => !deletedKeys.has(itemKey(item)));
  return {
    ...storage,
    file_items: remainingItems('files'),
    app_items: remainingItems('apps'),
    files_bytes: reduced(storage.files_bytes, files),
    apps_bytes: reduced(storage.apps_bytes, apps),
    used_bytes: reduced(storage.used_bytes, files + apps),
    remaining_bytes: Math.min(
      amountOf(storage.limit_bytes),
      amountOf(storage.remaining_bytes) + files + apps,
    ),
  };
}
