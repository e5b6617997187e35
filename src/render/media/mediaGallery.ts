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
  items: readonly ConversationMediaItem[] | null;
  rows: () => readonly ChatRow[];
  locate: (messageId: string) => void;
};

type Rows = readonly ChatRow[];
type Media = readonly GalleryMedia[];

const storedMessageId = ({ message_id, db_id }: ConversationMediaItem) =>
  message_id && !message_id.startsWith('table:') ? message_id : db_id;

/**
 * Ids of the messages that contain the service's items. An item without a known message is matched by its
 * picture.
 */
function messageIdsOf(items: readonly ConversationMediaItem[], rows: Rows, shown: Media): string[] {
  const rowIndexOf = transcriptIndex(rows);
  const claimed = new Set<number>();
  const messageIds = items.map(({ message_id, db_id }) => {
    const messageId = [message_id, db_id].find((id) => id && rowIndexOf(id) !== -1) ?? '';
    if (messageId) claimed.add(rowIndexOf(messageId));
    return messageId;
  });

  const free = new Map<string, string[]>();
  for (const { id, messageId, rowIndex } of shown)
    if (!claimed.has(rowIndex)) free.set(id, [...(free.get(id) ?? []), messageId]);
  for (let index = items.length - 1; index >= 0; index--) {
    const item = items[index];
    if (item && !messageIds[index])
      messageIds[index] = free.get(chatMediaKey(item.src))?.pop() ?? storedMessageId(item);
  }
  return messageIds;
}

function listedMedia(items: readonly ConversationMediaItem[], rows: Rows, shown: Media): GalleryMedia[] {
  const rowIndexOf = transcriptIndex(rows);
  const messageIds = messageIdsOf(items, rows, shown);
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

function tappedRow({ messageId = '' }: MediaTap, id: string, rows: Rows, shown: Media): number {
  const rowIndexOf = transcriptIndex(rows);
  const named = [messageId, messageId.replace(/::\d+$/, '')].map(rowIndexOf).find((index) => index !== -1);
  if (named !== undefined) return named;
  const showing = lastWith(shown, id);
  if (showing) return showing.rowIndex;
  const [, file = ''] = /^(?:db|kb):(.{8,})$/.exec(id) ?? [];
  return file ? rows.findLastIndex(({ text }) => text?.toLowerCase().includes(file)) : -1;
}

/**
 * Scrolls to the message of a picture or video. The message may have got another id since the gallery was
 * opened.
 */
function locator({ messageId, id }: GalleryMedia, { rows, locate }: GallerySource) {
  if (!messageId) return undefined;
  return () => {
    const current = rows();
    const isThere = transcriptIndex(current)(messageId) !== -1;
    locate(isThere ? messageId : (lastWith(messageMedia(current), id)?.messageId ?? messageId));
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
  const kept = keptImage(media, shown);
  if (expired && !kept) return null;
  const sourceUri = chatImageUrl(src);
  return {
    key,
    uri: kept ?? sourceUri,
    sourceUri,
    name: name || generatedImageName(sourceUri),
    kind: 'image',
  };
}

type Gallery = { items: ViewerItem[]; index: number };

export function buildGallery(tap: MediaTap, source: GallerySource): Gallery | null {
  const rows = source.rows();
  const shown = messageMedia(rows);
  const media = source.items ? listedMedia(source.items, rows, shown) : shown;
  const id = chatMediaKey(tap.src);
  const at = tappedRow(tap, id, rows, shown);

  const same = media.filter((one) => one.id === id);
  let tapped = same.filter((one) => at === -1 || one.rowIndex === at).pop() ?? same.pop();
  const all = [...media];
  if (!tapped) {
    const row = rows[at];
    if (!row) return null;
    tapped = {
      key: `tap:${id}`,
      messageId: row.dbId ?? row.id,
      rowIndex: at,
      type: tap.kind,
      src: tap.src,
      id,
      name: '',
      alt: '',
    };
    const later = all.findIndex((one) => one.rowIndex > at);
    all.splice(later === -1 ? all.length : later, 0, tapped);
  }

  const items = new Map<string, ViewerItem>();
  for (const one of all) {
    if (items.has(one.key)) continue;
    const item = one === tapped ? { ...tap.args, key: one.key } : viewerItem(one, shown);
    if (item) items.set(one.key, { ...item, onLocate: locator(one, source) });
  }
  return { items: [...items.values()], index: [...items.keys()].indexOf(tapped.key) };
}
