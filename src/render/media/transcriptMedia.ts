import type { ChatRow } from '@/conversations/transcript/chatRow';
import { memoize } from '@/lib/memoize';
import { type BuildBody, isBuildLink, isFileBuild, parseBuild } from '@/render/markup/cardTags';
import { messageParser } from '../markdown/markdownParser';
import { plainTextOf } from '../markdown/markdownTree';
import { replaceBlocks } from '../markup/replyMarkup';
import { attachmentMediaSrc, chatMediaKey, hasVideoMarker, withoutVideoMarker } from './mediaIdentity';
import { PLAYABLE_VIDEO_EXTENSIONS } from './playableVideos';

export type MediaType = 'image' | 'video';

export type GalleryMedia = {
  /** Unique in the transcript. */
  key: string;
  messageId: string;
  /** Index of the message in the transcript; -1 when it isn't there. */
  rowIndex: number;
  type: MediaType;
  src: string;
  /** The same wherever this picture or video appears. */
  id: string;
  name: string;
  alt: string;
  mime?: string;
  expired?: boolean;
};

type MediaContent = Pick<GalleryMedia, 'type' | 'src' | 'id' | 'name' | 'alt'>;

export function markdownMedia(text: string): { src: string; alt: string }[] {
  if (!text.includes('![')) return [];
  const isAnyTag = () => true;
  const withoutTags = replaceBlocks(text, isAnyTag);
  return messageParser
    .parse(withoutTags, {})
    .flatMap(({ children }) => children ?? [])
    .filter(({ type }) => type === 'image')
    .map((image) => ({ src: String(image.attrGet('src') ?? ''), alt: plainTextOf(image.children ?? []) }))
    .filter(({ src }) => src !== '');
}

function finishedVideo(build: BuildBody) {
  if (!isFileBuild(build) || build.status !== 'done' || isBuildLink(build)) return [];
  const { conversationId, file, fileExt, title } = build;
  const name = file?.name || title?.trim() || '';
  const extension =
    (file?.ext || fileExt || '').trim().replace(/^\./, '') || /.\.([^.]*)$/.exec(name)?.[1] || '';
  const conversation = file?.conversation_id || conversationId;
  if (!file?.file || !conversation || !PLAYABLE_VIDEO_EXTENSIONS.includes(extension.toLowerCase())) return [];
  const path = encodeURIComponent(file.file);
  return [{ src: `/api/sandbox/${conversation}/files/download?path=${path}`, name }];
}

/** Videos of build cards. */
export const buildVideos = (text: string) => parseBuild(text).flatMap(finishedVideo);

function mediaInAttachments({ attachments = [] }: ChatRow, type: MediaType): MediaContent[] {
  return attachments.flatMap((block) => {
    if (block.type !== type || !block.src) return [];
    const alt = (block.type === 'image' && block.alt) || '';
    const id = chatMediaKey(attachmentMediaSrc(block));
    return [{ type, src: block.src, id, name: block.name ?? '', alt }];
  });
}

function mediaInReply(text: string): MediaContent[] {
  const embedded = markdownMedia(text).map(({ src, alt }): MediaContent => {
    const isVideo = hasVideoMarker(src);
    const address = isVideo ? withoutVideoMarker(src) : src;
    return { type: isVideo ? 'video' : 'image', src: address, id: chatMediaKey(address), name: '', alt };
  });
  const built = buildVideos(text).map(
    ({ src, name }): MediaContent => ({ type: 'video', src, id: chatMediaKey(src), name, alt: '' }),
  );
  return [...embedded, ...built];
}

const mediaOfRow = memoize((row: ChatRow): MediaContent[] => {
  if (row.importedHistory) return [];
  return row.role === 'user'
    ? [...mediaInAttachments(row, 'image'), ...mediaInAttachments(row, 'video')]
    : mediaInReply(row.text ?? '');
});

/** All pictures and videos in the loaded part of a transcript. */
export const messageMedia = (rows: readonly ChatRow[]): GalleryMedia[] =>
  rows.flatMap((row, rowIndex) =>
    mediaOfRow(row).map((media, index) => ({
      ...media,
      key: `${row.id}#${index}`,
      messageId: row.dbId ?? row.id,
      rowIndex,
    })),
  );

export function transcriptIndex(rows: readonly ChatRow[]): (id: string) => number {
  const indexes = new Map<string, number>();
  rows.forEach(({ id, dbId }, index) => {
    for (const messageId of [id, dbId])
      if (messageId && !indexes.has(messageId)) indexes.set(messageId, index);
  });
  return (id) => indexes.get(id) ?? -1;
}
