import { t } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { memoize } from '@/lib/memoize';
import { isSafeApp } from '@/render/cards/appSite';
import { type AppBody, parseApps } from '@/render/markup/cardTags';
import { type ReplyQuote, splitReplyMsg } from '@/render/markup/messageMarkup';
import { replaceWechatEmoji } from '@/render/markup/wechatEmoji';
import { cleanSearchText } from '@/render/plain-text/searchText';
import { ROOM_COPY } from '@/rooms/roomCopy';
import type { RoomMessage } from './roomRecords';
import {
  onlyBlock,
  parseLocMsg,
  parseVoiceMsg,
  type RoomLocation,
  type RoomVoiceNote,
} from './voiceAndLocation';

/** What a message says, after the passage that it answers. */
type MessageBody =
  | { kind: 'voice'; note: RoomVoiceNote }
  | { kind: 'place'; place: RoomLocation }
  | { kind: 'app'; app: AppBody }
  | { kind: 'text'; text: string };

const SHOWN_OF_APP = /^(?:id|intent|title|token|url)$/;

/** Other words, around it or in it, would go unseen, also to those who get the message from here. */
function parseSharedApp(body: string): AppBody | undefined {
  const block = onlyBlock(body, 'qelapp');
  const isWhole = block && Object.keys(block).every((name) => SHOWN_OF_APP.test(name));
  return isWhole ? parseApps(body).find(({ url }) => isSafeApp(url)) : undefined;
}

function readBody(body: string): MessageBody {
  const note = parseVoiceMsg(body);
  if (note) return { kind: 'voice', note };
  const place = parseLocMsg(body);
  if (place) return { kind: 'place', place };
  const app = parseSharedApp(body);
  return app ? { kind: 'app', app } : { kind: 'text', text: body };
}

export const bodyOf = memoize((message: RoomMessage): { quote: ReplyQuote | null; body: MessageBody } => {
  const { quote, body } = splitReplyMsg(message.content);
  return { quote, body: readBody(body) };
});

/** What is copied of a message. `heard` is the shown transcript of a voice note. */
export function msgPlainText(message: RoomMessage, heard = ''): string {
  const copy = copyNow(ROOM_COPY);
  const { body } = bodyOf(message);
  if (body.kind === 'voice') return (heard || body.note.text).trim() || `[${copy.voiceTag}]`;
  if (body.kind === 'place') {
    const { name, addr } = body.place;
    return [name, addr].filter(Boolean).join(' ') || `[${copy.locTag}]`;
  }
  const text = body.kind === 'text' ? body.text : splitReplyMsg(message.content).body;
  const files = message.attachments ?? [];
  if (text || !files.length) return text;
  return `[${files.some(({ kind }) => kind === 'image') ? copy.photo : copy.fileItem}]`;
}

/** The same for eyes and ears: with stickers as they are shown, and apps by their names. */
export function readableText(message: RoomMessage, heard = ''): string {
  const { body } = bodyOf(message);
  if (body.kind !== 'app') return replaceWechatEmoji(msgPlainText(message, heard));
  return body.app.title || cleanSearchText(message.content, 'user');
}

/** A message as one line of a list, where no markup may show. */
export const messageLine = (message: RoomMessage): string => cleanSearchText(readableText(message), 'user');

/** What a message is called where it isn't shown itself: also one without words has a name. */
export function messageName(message: RoomMessage, heard = ''): string {
  const text = readableText(message, heard);
  if (text) return text;
  if (message.delivery?.voice) return `[${copyNow(ROOM_COPY).voiceTag}]`;
  return message.share?.title?.trim() || (message.gift || message.membership ? t('gifts.title') : '');
}
