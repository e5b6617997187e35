import { t } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { memoize } from '@/lib/memoize';
import { isSafeApp } from '@/render/cards/appSite';
import { type AppBody, parseApps } from '@/render/markup/cardTags';
import { type ReplyQuote, splitReplyMsg } from '@/render/markup/messageMarkup';
import { replaceBlocks } from '@/render/markup/replyMarkup';
import { replaceWechatEmoji } from '@/render/markup/wechatEmoji';
import { cleanSearchText } from '@/render/plain-text/searchText';
import { ROOM_COPY } from '@/rooms/roomCopy';
import { isCard, type RoomMessage } from './roomRecords';
import { parseLocMsg, parseVoiceMsg, type RoomLocation, type RoomVoiceNote } from './voiceAndLocation';

type MessageBody =
  | { kind: 'voice'; note: RoomVoiceNote }
  | { kind: 'place'; place: RoomLocation }
  | { kind: 'app'; app: AppBody; words: string }
  | { kind: 'text'; text: string };

function parseSharedApp(body: string): { app: AppBody; words: string } | null {
  let app: AppBody | undefined;
  const words = replaceBlocks(body, (name) => name === 'qelapp', {
    replace(block) {
      if (app) return null;
      app = parseApps(body.slice(block.start, block.end)).find(({ url }) => isSafeApp(url));
      return app ? '' : null;
    },
  });
  return app ? { app, words: words.trim() } : null;
}

function readBody(body: string): MessageBody {
  const note = parseVoiceMsg(body);
  if (note) return { kind: 'voice', note };
  const place = parseLocMsg(body);
  if (place) return { kind: 'place', place };
  const shared = parseSharedApp(body);
  return shared ? { kind: 'app', ...shared } : { kind: 'text', text: body };
}

export const bodyOf = memoize((message: RoomMessage): { quote: ReplyQuote | null; body: MessageBody } => {
  const { quote, body } = splitReplyMsg(message.content);
  return { quote, body: readBody(body) };
});

/** `heard` is the transcript of a voice note. */
function wordsOf(message: RoomMessage, heard: string): string {
  const { body } = bodyOf(message);
  if (body.kind === 'voice') return (heard || body.note.text).trim();
  if (body.kind === 'place') return [body.place.name, body.place.addr].filter(Boolean).join(' ');
  return body.kind === 'app' ? body.words : body.text;
}

export const msgPlainText = (message: RoomMessage, heard = ''): string =>
  isCard(message) ? '' : wordsOf(message, heard);

function kindName({ attachments }: RoomMessage, { kind }: MessageBody): string {
  const copy = copyNow(ROOM_COPY);
  if (kind === 'voice') return `[${copy.voiceTag}]`;
  if (kind === 'place') return `[${copy.locTag}]`;
  if (!attachments?.length) return '';
  return `[${attachments.some((file) => file.kind === 'image') ? copy.photo : copy.fileItem}]`;
}

export function readableText(message: RoomMessage, heard = ''): string {
  const { body } = bodyOf(message);
  const words = replaceWechatEmoji(wordsOf(message, heard));
  if (body.kind !== 'app') return words || kindName(message, body);
  return [words, body.app.title].filter(Boolean).join('\n') || cleanSearchText(message.content, 'user');
}

export const messageLine = (message: RoomMessage): string => cleanSearchText(readableText(message), 'user');

export function messageName(message: RoomMessage, heard = ''): string {
  const text = readableText(message, heard);
  if (text) return text;
  if (message.delivery?.voice) return `[${copyNow(ROOM_COPY).voiceTag}]`;
  return message.share?.title?.trim() || (message.gift || message.membership ? t('gifts.title') : '');
}
