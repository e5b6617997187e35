/*
 * Defines the blocks that stand for pictures and cards in the text of a share image, both writing
 * and reading them. imageBlock and cardBlock turn Markdown pictures and product tags into one
 * fenced line of JSON; the record readers check that JSON again when the image is drawn. Shared
 * helpers shorten titles and pick labels for the language index. An empty string as result means
 * that nothing is shown for the source.
 */
import { CARD_NAMES, type CardName } from '@/api/records/cardNames';
import { inlineText } from '@/i18n/inlineCopy';
import type { Phrase } from '@/i18n/phrases/phraseList';
import { cutText } from '@/lib/cutText';
import { type Fields, isRecord } from '@/lib/isRecord';
import { isClassicUuid } from '@/lib/isUuid';
import { oneLine } from '@/lib/oneLine';
import { flag, number, type Read, id as readId, record, text } from '@/lib/readers';
import { encodeUriPart } from '@/lib/uriPart';
import { botIdOf } from '@/render/markup/botTags';
import { cardSignOf } from '@/render/markup/cardKinds';
import { withoutForeignPlaceholders } from '@/render/markup/placeholders';
import { jsonBody, type TagBlock } from '@/render/markup/replyMarkup';
import { hasVideoMarker, withoutVideoMarker } from '@/render/media/mediaIdentity';
import { PLAYABLE_VIDEO_EXTENSIONS } from '@/render/media/playableVideos';

/**
 * In the text of a share image, cards and pictures are fenced code blocks with these languages and one line
 * of JSON.
 */
export const SHARE_CARD_INFO = 'qel-share-card';
export const SHARE_IMAGE_INFO = 'qel-share-image';
/** The app itself writes no such blocks. Their text is drawn in a small box. */
export const SHARE_CHIP_INFO = 'qel-share-chip';

/**
 * The reader also supplies the type that block accepts, so what is written and what is read cannot
 * drift apart.
 */
export const readShareImage = record({ src: text }, { alt: text, video: flag });
export type ShareImageData = Read<typeof readShareImage>;

export const readShareCard = record(
  { kind: text },
  {
    label: text,
    title: text,
    id: text,
    ext: text,
    fileId: text,
    version: number,
    appId: text,
    url: text,
  },
);
export type ShareCardData = Read<typeof readShareCard>;

/** Index into `ShareTexts`: simplified Chinese, traditional Chinese, English. */
export type ShareLangIndex = 0 | 1 | 2;
export const ENGLISH_INDEX = 2;
export type ShareTexts = readonly [string, string, Phrase];

/**
 * An empty language counts as Chinese. "zh-CN" gives 0, "zh-TW" and "zh-Hant" give 1, and "de"
 * gives 2, since English serves each language other than Chinese.
 */
export function shareLangIndex(language: string): ShareLangIndex {
  const tag = language.toLowerCase() || 'zh';
  if (!tag.startsWith('zh')) return ENGLISH_INDEX;
  return /tw|hk|mo|hant/.test(tag) ? 1 : 0;
}

/** The English text is translated into the interface's language. */
export const shareText = (texts: ShareTexts, langIndex: ShareLangIndex): string =>
  langIndex === ENGLISH_INDEX ? inlineText(texts[langIndex]) : texts[langIndex];

/**
 * The order has to match ShareLangIndex, which is used as the index here.
 */
const COLUMNS = ['zh-CN', 'zh-TW', 'en'] as const;
const labelOf = (name: CardName, langIndex: ShareLangIndex): string => CARD_NAMES[name][COLUMNS[langIndex]];

/**
 * Values come from parsed JSON and can have an unexpected type: numbers are written out, while
 * objects, booleans and missing values become "".
 */
const shortText = (value: unknown, maxLength: number): string =>
  typeof value === 'string' || typeof value === 'number' ? cutText(oneLine(String(value)), maxLength) : '';

/** The JSON has no backtick and no line break, so that the block can be found again with a pattern. */
const block = (info: string, data: ShareCardData | ShareImageData): string =>
  `\n\n\`\`\`${info}\n${withoutForeignPlaceholders(JSON.stringify(data)).replaceAll('`', '\\u0060')}\n\`\`\`\n\n`;

/**
 * Takes the target of a Markdown picture, which may stand in angle brackets or be followed by a
 * title: both "</a.png>" and "/a.png "Sea"" give "/a.png".
 */
export function imageBlock(target: string, alt: string): string {
  const bracketed = /^<([^>]*)/.exec(target.trim())?.[1];
  const [address = ''] = (bracketed ?? target).trim().split(/\s/);
  // Only web addresses and paths from the root can be loaded for the image; data URIs and relative
  // names are dropped.
  if (!/^(?:https?:\/\/|\/)/i.test(address)) return '';
  const name = shortText(alt, 120);
  const isVideo = hasVideoMarker(address);
  // Spreading an empty string or false adds no field, so optional values appear in the JSON only
  // when they are set.
  return block(SHARE_IMAGE_INFO, {
    src: isVideo ? withoutVideoMarker(address) : address,
    ...(name && { alt: name }),
    ...(isVideo && { video: true }),
  });
}

/**
 * A playable video becomes a picture block, so that its poster can be shown. Other files become a
 * card with title and extension.
 */
function fileBlock(data: Fields, langIndex: ShareLangIndex): string {
  const file = isRecord(data.file) ? data.file : {};
  const name = shortText(file.name || data.title, 160);
  // The position must be above 0, so "clip.MP4" gives "mp4" but ".env" has no extension.
  const dot = name.lastIndexOf('.');
  const givenExtension = shortText(file.ext || data.fileExt, 12).replace(/^\./, '');
  const ext = (givenExtension || (dot > 0 ? name.slice(dot + 1) : '')).toLowerCase();
  const conversation = shortText(file.conversation_id || data.conversationId, 64);
  // The download address needs both the path and the conversation; if one is missing, the video is
  // shown as a file card.
  if (PLAYABLE_VIDEO_EXTENSIONS.includes(ext) && typeof file.file === 'string' && file.file && conversation) {
    const src = `/api/sandbox/${encodeUriPart(conversation)}/files/download?path=${encodeUriPart(file.file)}`;
    return block(SHARE_IMAGE_INFO, { src, alt: name, video: true });
  }
  // Only versions from 2 on are worth showing. A missing or unreadable version fails the
  // comparison and is left out too.
  const version = Number(readId(data.version));
  return block(SHARE_CARD_INFO, {
    kind: 'file',
    title: name || labelOf('file', langIndex),
    label: labelOf('file', langIndex),
    ...(ext && { ext }),
    ...(typeof data.fileId === 'string' && data.fileId && { fileId: data.fileId }),
    ...(version > 1 && { version }),
  });
}

/**
 * Workflows and builds that failed or were cancelled have no result to show. Resource types other
 * than "file" are treated as an app.
 */
function buildBlock(data: Fields, langIndex: ShareLangIndex): string {
  if (data.resourceType === 'workflow' || data.status === 'failed' || data.status === 'cancelled') return '';
  if (data.resourceType === 'file') return fileBlock(data, langIndex);
  return block(SHARE_CARD_INFO, {
    kind: 'app',
    title: shortText(data.title, 120) || labelOf('app', langIndex),
    label: labelOf('app', langIndex),
    ...(typeof data.appId === 'string' && data.appId && { appId: data.appId }),
    ...(typeof data.url === 'string' && /^https?:\/\//i.test(data.url) && { url: data.url }),
  });
}

/**
 * Picks the field that describes a card of this kind. The result is unchecked, since shortText
 * sorts out unusable types.
 */
function titleOf(kind: string, data: Fields): unknown {
  if (kind === 'loc') return data.name || data.addr;
  if (kind === 'voice') return data.text;
  return kind === 'chart' || kind === 'build' ? '' : data.title || data.name;
}

/** What replaces a product tag on the share image; "" for tags that only make sense in the app. */
export function cardBlock({ name, attributes, body }: TagBlock, langIndex: ShareLangIndex): string {
  const kind = name.replace(/^qel/, '');
  const data = jsonBody(body);
  // A platform card stores nothing but its id, without label or title, so a malformed id leaves
  // nothing to draw.
  if (kind === 'platform') {
    const id = typeof data?.id === 'string' ? data.id : '';
    return isClassicUuid(id) ? block(SHARE_CARD_INFO, { kind, id }) : '';
  }
  // A build tag without a readable body continues below and can still become a card with just its
  // label.
  if (kind === 'build' && data) return buildBlock(data, langIndex);
  const sign = cardSignOf(name);
  if (!sign) return '';
  const label = labelOf(sign.name, langIndex);
  const title = shortText(titleOf(kind, data ?? {}), 80);
  const id = botIdOf(attributes);
  return block(SHARE_CARD_INFO, { kind, label, ...(title && { title }), ...(id && { id }) });
}
