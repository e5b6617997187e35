import type { ConversationFile } from '@/api/endpoints/chat/chatFiles';
import { shownFileName } from '@/files/shownFileName';
import { daysSince } from '@/i18n/days';
import type { Translate } from '@/i18n/translation';
import { parseTs } from '@/lib/timestamps';
import type { IconName } from '@/ui/icons/Ionicons';

const KINDS = {
  document: { glyph: 'document-text-outline', extensions: 'docx doc odt rtf pdf md markdown txt note' },
  spreadsheet: { glyph: 'grid-outline', extensions: 'xlsx xls ods csv' },
  presentation: { glyph: 'easel-outline', extensions: 'pptx ppt odp key' },
  image: {
    glyph: 'image-outline',
    extensions: 'png jpg jpeg gif webp svg heic heif avif bmp tif tiff psd tga jp2',
  },
  web: { glyph: 'globe-outline', extensions: 'html htm' },
  code: {
    glyph: 'code-slash-outline',
    extensions: 'py js ts tsx jsx json yaml yml sh sql css xml java go rs c cpp',
  },
  audio: { glyph: 'musical-notes-outline', extensions: 'mp3 wav m4a aac flac ogg opus' },
  video: { glyph: 'videocam-outline', extensions: 'mp4 mov webm m4v avi mkv' },
  archive: {
    glyph: 'archive-outline',
    extensions: 'zip rar 7z tar gz tgz bz2 tbz2 xz txz zst tzst',
  },
  model: { glyph: 'cube-outline', extensions: 'stl step stp iges igs obj ply off 3mf glb gltf' },
  file: { glyph: 'document-outline', extensions: '' },
} as const satisfies Record<string, { glyph: IconName; extensions: string }>;

export type FileCardKind = keyof typeof KINDS;

const KIND_NAMES = Object.keys(KINDS).filter((kind): kind is FileCardKind => Object.hasOwn(KINDS, kind));
const KIND_BY_EXTENSION: ReadonlyMap<string, FileCardKind> = new Map(
  KIND_NAMES.flatMap((kind) =>
    KINDS[kind].extensions.split(' ').map((extension) => [extension, kind] as const),
  ),
);

/** In lower case and without the dot; "" if there is none, as in ".env". */
export function fileExtOf(name: string, ext?: string | null): string {
  const givenExtension = (ext ?? '').trim().replace(/^\./, '');
  if (givenExtension) return givenExtension.toLowerCase();
  const dot = name.lastIndexOf('.');
  return dot > 0 ? shownFileName(name.slice(dot + 1)).toLowerCase() : '';
}

export const fileCardKind = (ext: string): FileCardKind => KIND_BY_EXTENSION.get(ext.toLowerCase()) ?? 'file';

export const fileKindGlyph = (ext: string): IconName => KINDS[fileCardKind(ext)].glyph;

/** The name without `ext`. */
export function fileTitle(name: string, ext?: string | null): string {
  const displayName = shownFileName(name);
  const dot = displayName.lastIndexOf('.');
  const hasExtension = dot > 0 && ext && displayName.slice(dot + 1).toLowerCase() === ext.toLowerCase();
  return hasExtension ? displayName.slice(0, dot) : displayName;
}

/** The name with `ext`, for a file that is saved or passed to another app. */
export function fileSaveName(name: string, ext?: string | null): string {
  const displayName = shownFileName(name) || 'file';
  const extension = fileExtOf(displayName, ext);
  const hasExtension = fileTitle(displayName, extension) !== displayName;
  return extension && !hasExtension ? `${displayName}.${extension}` : displayName;
}

export const fileSubtitle = (t: Translate, ext: string, version?: number | null): string =>
  [t(`fileCard.kind_${fileCardKind(ext)}`), ext.toUpperCase(), Number(version) > 1 && `v${version}`]
    .filter(Boolean)
    .join(' · ');

export function chatFileSubtitle(
  t: Translate,
  {
    type,
    name,
    ext,
    version,
    origin,
  }: Pick<ConversationFile, 'type' | 'name' | 'ext' | 'version' | 'origin'>,
): string {
  if (type === 'app') return t('fileCard.kind_app');
  const subtitle = fileSubtitle(t, fileExtOf(name, ext), version);
  return origin === 'upload' ? `${subtitle} · ${t('fileCard.uploaded')}` : subtitle;
}

export type FileAge = 'today' | 'week' | 'older';

/** The section in which a list of files shows a file. */
export function chatFileBucket(timestamp: string | null | undefined): FileAge {
  const time = parseTs(timestamp);
  const days = time ? daysSince(time) : Number.POSITIVE_INFINITY;
  if (days <= 0) return 'today';
  return days < 7 ? 'week' : 'older';
}
