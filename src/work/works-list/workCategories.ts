import { fileExtOf } from '@/files/cards/fileCardNames';
import { plainMime } from '@/files/fileTypes';
import { extOfMime } from '@/files/mimeTypes';
import { foldText } from '@/lib/foldText';
import type { LibraryDoc, SharedWithMeItem, WorkCategory, WorkRow, WorkTarget } from './workRecords';

const IMAGE_EXTS = new Set('png jpg jpeg gif webp avif bmp heic heif svg'.split(' '));
const VIDEO_EXTS = new Set('mp4 mov m4v webm avi mkv'.split(' '));

export type FileCategory = Exclude<WorkCategory, 'all' | 'apps'>;

export function fileCategory(ext: string, mime?: string | null): FileCategory {
  const [type] = plainMime(mime ?? '').split('/');
  if (type === 'image' || IMAGE_EXTS.has(ext)) return 'images';
  return type === 'video' || VIDEO_EXTS.has(ext) ? 'videos' : 'docs';
}

export const sharedFileExt = ({ kind, title, mime_type }: SharedWithMeItem): string =>
  kind === 'file' ? fileExtOf(title ?? '') || (extOfMime(plainMime(mime_type ?? '')) ?? '') : '';

function categoryOf({ kind, item }: WorkTarget): FileCategory | null {
  if (kind === 'doc') return fileCategory(fileExtOf(item.name ?? ''), item.mime_type);
  if (kind === 'grant')
    return item.kind === 'file' ? fileCategory(sharedFileExt(item), item.mime_type) : 'docs';
  return null;
}

export type WorkFilter = {
  readonly category: WorkCategory;
  readonly sharedOnly: boolean;
  /** Id of a chat; only its files are listed. */
  readonly sourceId: string | null;
};

/**
 * Which works a filter lists: the user's own apps (`app`), saved apps of others (`save`), files and chats shared by
 * others (`grant`), and library files (`doc`).
 */
export function listedKinds({ category, sharedOnly, sourceId }: WorkFilter) {
  const isOneChat = sourceId !== null;
  const listsApps = !isOneChat && (category === 'all' || category === 'apps');
  return {
    app: listsApps && !sharedOnly,
    save: listsApps,
    grant: !isOneChat && category !== 'apps',
    doc: !sharedOnly && category !== 'apps',
  };
}

/** `sourceFiles` are the ids of the chat's files; null until they are loaded. */
export function worksFilter(
  filter: WorkFilter,
  searchText: string,
  sourceFiles: ReadonlySet<string> | null,
): (row: WorkRow) => boolean {
  const { category, sourceId } = filter;
  const kinds = listedKinds(filter);
  const query = foldText(searchText);
  const isFromSource = ({ file_id, source_conversation_id }: LibraryDoc) =>
    sourceFiles ? sourceFiles.has(file_id) : source_conversation_id === sourceId;
  return (row) =>
    kinds[row.kind] &&
    (!query || foldText(row.title).includes(query)) &&
    (category === 'all' || (categoryOf(row) ?? 'apps') === category) &&
    (sourceId === null || (row.kind === 'doc' && isFromSource(row.item)));
}
