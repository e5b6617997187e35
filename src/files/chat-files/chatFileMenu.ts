import { cacheVersion } from '@/files/cacheVersion';
import { chatFileBucket, type FileAge, fileExtOf, fileSaveName } from '@/files/cards/fileCardNames';
import type { TextKey, Translate } from '@/i18n/translation';
import type { MenuItem } from '@/ui/menu/menuItems';
import type { ConversationFile } from './useConversationFiles';

const HEADINGS = {
  today: 'messages.groupToday',
  week: 'messages.groupWeek',
  older: 'messages.groupOlder',
} as const satisfies Record<FileAge, TextKey>;
const AGES = ['today', 'week', 'older'] as const satisfies readonly FileAge[];

type FileSection = { heading: TextKey; files: ConversationFile[] };

export function fileSections(files: readonly ConversationFile[]): FileSection[] {
  const ageOf = (file: ConversationFile) => chatFileBucket(file.updated_at || file.created_at);
  const ages = new Map(files.map((file) => [file, ageOf(file)]));
  return AGES.map((age) => ({
    heading: HEADINGS[age],
    files: files.filter((file) => ages.get(file) === age),
  })).filter((section) => section.files.length > 0);
}

export const fileCacheVersion = ({ updated_at, size }: ConversationFile): string =>
  cacheVersion({ modified: updated_at, size });

export const libraryFileRef = (file: ConversationFile, fileId: string) => ({
  fileId,
  name: fileSaveName(file.name, fileExtOf(file.name, file.ext)),
  mime: file.mime,
  cacheVersion: fileCacheVersion(file),
});

type FileActions = {
  /** Sends a copy of the file to another app. */
  share: (file: ConversationFile, fileId: string) => void;
  /** Asks who may open the file or app, and offers a link to it. */
  shareAccess?: (file: ConversationFile) => void;
  locate?: (file: ConversationFile) => void;
  confirmDeletion: (file: ConversationFile) => void;
};

export function chatFileMenu(
  file: ConversationFile,
  t: Translate,
  { share, shareAccess, locate, confirmDeletion }: FileActions,
): MenuItem[] {
  const isApp = file.type === 'app';
  const fileId = isApp ? undefined : file.file_id;
  const hasAppLink = isApp && Boolean(file.app_id || file.app_url);
  const shareAccessItem = (label: TextKey, icon: MenuItem['icon']): MenuItem[] =>
    shareAccess ? [{ label: t(label), icon, onPress: () => shareAccess(file) }] : [];
  const sharing: MenuItem[] = fileId
    ? [
        { label: t('fileCard.share'), icon: 'share-outline', onPress: () => share(file, fileId) },
        ...shareAccessItem('share.shareLink', 'link-outline'),
      ]
    : hasAppLink
      ? shareAccessItem('fileCard.share', 'share-outline')
      : [];
  const locating: MenuItem[] =
    file.message_id && locate
      ? [{ label: t('fileCard.locate'), icon: 'locate-outline', onPress: () => locate(file) }]
      : [];
  const deleting: MenuItem[] = fileId
    ? [
        {
          label: t('fileCard.delete'),
          icon: 'trash-outline',
          destructive: true,
          onPress: () => confirmDeletion(file),
        },
      ]
    : [];
  return [...sharing, ...locating, ...deleting];
}
