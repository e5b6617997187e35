import { chatImageUrl, mediaUrl } from '@/api/addresses/mediaAddresses';
import type { ConversationMediaItem } from '@/api/endpoints/chat/chatFiles';
import { peekChatImage } from '@/cache/media/chatImages';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import type { ViewerItem } from '@/files/viewerItem';
import { mediaItemKey } from './conversationMedia';
import { chatMediaKey, generatedImageName, withoutVideoMarker } from './mediaIdentity';
import { type GalleryMedia, type MediaType, messageMedia, transcriptIndex } from './transcriptMedia';
import { videoFileName } from './videoMeta';

export type MediaTap = {
  src: string;
  kind: MediaType;
  /** For opening only this picture or video in the viewer. */
  args: ViewerItem;
  messageId?: string;
};

type GallerySource = {
  /** The service's list of all pictures and videos of the chat; null while it isn't known. */
  items: readonly ConversationMediaItem[] | null;
  rows: () => readonly ChatRow[];
  locate: (messageId: string) => void;
};

type Rows = readonly ChatRow[];
type Media = readonly GalleryMedia[];

/** A `message_id` that starts with "table:" isn't the id of a message in the transcript. */
const storedMessageId = ({ message_id, db_id }: ConversationMediaItem) =>
  message_id && !message_id.startsWith('table:') ? message_id : db_id;

/**
 * Ids of the messages that contain the service's items. An item without a known message is matched by its
 * picture.
 */
function messageIdsOf(items: readonly ConversationMediaItem[], rows: Rows, transcriptMedia: Media): string[] {
  const rowIndexOf = transcriptIndex(rows);
  const claimed = new Set<number>();
  const messageIds = items.map(({ message_id, db_id }) => {
    const messageId = [message_id, db_id].find((id) => id && rowIndexOf(id) !== -1) ?? '';
    if (messageId) claimed.add(rowIndexOf(messageId));
    return messageId;
  });

  const unclaimedIds = new Map<string, string[]>();
  for (const { id, messageId, rowIndex } of transcriptMedia)
    if (!claimed.has(rowIndex)) unclaimedIds.set(id, [...(unclaimedIds.get(id) ?? []), messageId]);
  // Backwards, so that the last of several equal pictures belongs to the last message.
  for (let index = items.length - 1; index >= 0; index--) {
    const item = items[index];
    if (item && !messageIds[index])
      messageIds[index] = unclaimedIds.get(chatMediaKey(item.src))?.pop() ?? storedMessageId(item);
  }
  return messageIds;
}

function listedMedia(
  items: readonly ConversationMediaItem[],
  rows: Rows,
  transcriptMedia: Media,
): GalleryMedia[] {
  const rowIndexOf = transcriptIndex(rows);
  const messageIds = messageIdsOf(items, rows, transcriptMedia);
  return items.map((item, index) => {
    const { type, src, name, alt, mime, expired } = item;
    const messageId = messageIds[index] ?? '';
    return {
      key: mediaItemKey(item),
      messageId,
      rowIndex: rowIndexOf(messageId),
      type,
      src,
      id: chatMediaKey(src),
      name,
      alt,
      mime,
      expired,
    };
  });
}

const lastWith = (media: Media, id: string) => media.filter((one) => one.id === id).pop();

function tappedRow({ messageId = '' }: MediaTap, id: string, rows: Rows, transcriptMedia: Media): number {
  const rowIndexOf = transcriptIndex(rows);
  // A message sent while a reply is running splits the reply into pieces, whose ids end in "::0", "::1", …
  const rowOfMessage = [messageId, messageId.replace(/::\d+$/, '')]
    .map(rowIndexOf)
    .find((index) => index !== -1);
  if (rowOfMessage !== undefined) return rowOfMessage;
  const lastShown = lastWith(transcriptMedia, id);
  if (lastShown) return lastShown.rowIndex;
  // Keys of stored files contain the file's id, as do links to them in messages.
  const [, fileId = ''] = /^(?:db|kb):(.{8,})$/.exec(id) ?? [];
  return fileId ? rows.findLastIndex(({ text }) => text?.toLowerCase().includes(fileId)) : -1;
}

/**
 * Scrolls to the message of a picture or video. The message may have got another id since the gallery was
 * opened.
 */
function locateLater({ messageId, id }: GalleryMedia, { rows, locate }: GallerySource) {
  if (!messageId) return undefined;
  return () => {
    const current = rows();
    const isInTranscript = transcriptIndex(current)(messageId) !== -1;
    locate(isInTranscript ? messageId : (lastWith(messageMedia(current), id)?.messageId ?? messageId));
  };
}

function keptImage(media: GalleryMedia, shown: Media): string | null {
  const addresses = [media.src, ...shown.filter((one) => one.id === media.id).map((one) => one.src)];
  for (const address of addresses) {
    const copy = peekChatImage(chatImageUrl(address)) ?? peekChatImage(address);
    if (copy) return copy;
  }
  return null;
}

function viewerItem(media: GalleryMedia, shown: Media): ViewerItem | null {
  const { key, type, src, name, alt, mime, expired } = media;
  if (type === 'video') {
    if (expired) return null;
    const uri = mediaUrl(withoutVideoMarker(src));
    return {
      key,
      uri,
      sourceUri: uri,
      name: videoFileName(name || alt),
      kind: 'video',
      mime: mime?.startsWith('video/') ? mime : 'video/mp4',
    };
  }
  const localCopy = keptImage(media, shown);
  if (expired && !localCopy) return null;
  const sourceUri = chatImageUrl(src);
  return {
    key,
    uri: localCopy ?? sourceUri,
    sourceUri,
    name: name || generatedImageName(sourceUri),
    kind: 'image',
  };
}

/** A tapped picture or video that the service's list lacks. */
const unlistedMedia = (
  { src, kind }: MediaTap,
  id: string,
  row: ChatRow,
  rowIndex: number,
): GalleryMedia => ({
  key: `tap:${id}`,
  messageId: row.dbId ?? row.id,
  rowIndex,
  type: kind,
  src,
  id,
  name: '',
  alt: '',
});

function insertByRow(media: Media, added: GalleryMedia): Media {
  const nextIndex = media.findIndex(({ rowIndex }) => rowIndex > added.rowIndex);
  return nextIndex === -1
    ? [...media, added]
    : [...media.slice(0, nextIndex), added, ...media.slice(nextIndex)];
}

type Gallery = { items: ViewerItem[]; index: number };

/**
 * All pictures and videos of a chat, and the index of the tapped one. Null if the tapped one is neither in the
 * service's list nor in the transcript.
 */
export function buildGallery(tap: MediaTap, source: GallerySource): Gallery | null {
  const rows = source.rows();
  const transcriptMedia = messageMedia(rows);
  const media = source.items ? listedMedia(source.items, rows, transcriptMedia) : transcriptMedia;
  const id = chatMediaKey(tap.src);
  const tappedRowIndex = tappedRow(tap, id, rows, transcriptMedia);

  const matches = media.filter((one) => one.id === id);
  const isInTappedRow = ({ rowIndex }: GalleryMedia) => tappedRowIndex === -1 || rowIndex === tappedRowIndex;
  const listed = matches.findLast(isInTappedRow) ?? matches.at(-1);
  const row = rows[tappedRowIndex];
  const tapped = listed ?? (row && unlistedMedia(tap, id, row, tappedRowIndex));
  if (!tapped) return null;
  const galleryMedia = listed ? media : insertByRow(media, tapped);

  const items = new Map<string, ViewerItem>();
  for (const shown of galleryMedia) {
    const { key } = shown;
    if (items.has(key)) continue;
    const item = shown === tapped ? { ...tap.args, key } : viewerItem(shown, transcriptMedia);
    if (item) items.set(key, { ...item, onLocate: locateLater(shown, source) });
  }
  return { items: [...items.values()], index: [...items.keys()].indexOf(tapped.key) };
}
