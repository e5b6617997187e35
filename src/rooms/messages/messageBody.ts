import { t } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { memoize } from '@/lib/memoize';
import { isSafeApp } from '@/render/cards/appSite';
import { type AppBody, parseApps } from '@/render/markup/cardTags';
import { replaceBlocks } from '@/render/markup/replyMarkup';
import { type ReplyQuote, splitReplyMsg } from '@/render/markup/replyQuote';
import { replaceWechatEmoji } from '@/render/markup/wechatEmoji';
import { cleanSearchText } from '@/render/plain-text/searchText';
import { ROOM_COPY } from '@/rooms/roomCopy';
import { isCard, type RoomMessage } from './roomRecords';
import { parseLocMsg, parseVoiceMsg, type RoomLocation, type RoomVoiceNote } from './voiceAndLocation';

type MessageBody =
  | { kind: 'voice'; note: RoomVoiceNote }
  | { kind: 'place'; place: RoomLocation }
  | { kind: 'app'; app: AppBody; text: string }
  | { kind: 'text'; text: string };

/** Splits a message with an app card into the card and the text around it. */
function parseSharedApp(body: string): { app: AppBody; text: string } | null {
  let app: AppBody | undefined;
  const text = replaceBlocks(body, (name) => name === 'qelapp', {
    replace(block) {
      if (app) return null;
      app = parseApps(body.slice(block.start, block.end)).find(({ url }) => isSafeApp(url));
      return app ? '' : null;
    },
  });
  return app ? { app, text: text.trim() } : null;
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

function textOf(message: RoomMessage, transcript: string): string {
  const { body } = bodyOf(message);
  if (body.kind === 'voice') return (transcript || body.note.text).trim();
  if (body.kind === 'place') return [body.place.name, body.place.addr].filter(Boolean).join(' ');
  return body.text;
}

/** What the user can copy; "" for cards. `transcript` is that of a voice message. */
export const msgPlainText = (message: RoomMessage, transcript = ''): string =>
  isCard(message) ? '' : textOf(message, transcript);

/** For messages without text: "[Voice]", "[Location]", "[Photo]" or "[File]". */
function contentKindLabel({ attachments }: RoomMessage, { kind }: MessageBody): string {
  const copy = copyNow(ROOM_COPY);
  if (kind === 'voice') return `[${copy.voiceTag}]`;
  if (kind === 'place') return `[${copy.locTag}]`;
  if (!attachments?.length) return '';
  return `[${attachments.some((file) => file.kind === 'image') ? copy.photo : copy.fileItem}]`;
}

/** The text of a message, or the kind of its content. Names the app if the message contains an app card. */
export function readableText(message: RoomMessage, transcript = ''): string {
  const { body } = bodyOf(message);
  const text = replaceWechatEmoji(textOf(message, transcript));
  if (body.kind !== 'app') return text || contentKindLabel(message, body);
  return [text, body.app.title].filter(Boolean).join('\n') || cleanSearchText(message.content, 'user');
}

/** For previews that are one line high. */
export const messageLine = (message: RoomMessage): string => cleanSearchText(readableText(message), 'user');

/** Like `readableText`, but also names cards and recordings that are still being sent. */
export function messageName(message: RoomMessage, transcript = ''): string {
  const text = readableText(message, transcript);
  if (text) return text;
  if (message.delivery?.voice) return `[${copyNow(ROOM_COPY).voiceTag}]`;
  return message.share?.title?.trim() || (message.gift || message.membership ? t('gifts.title') : '');
}
