import { fillPlaceholders } from '@/i18n/fillPlaceholders';
import { copyNow } from '@/i18n/useCopy';
import { passageOf } from '@/lib/passageOf';
import type { ReplyQuote } from '@/render/markup/messageMarkup';
import { bodyOf, messageName, readableText } from '@/rooms/messages/messageBody';
import { quotedName } from '@/rooms/messages/roomNames';
import type { RoomMessage } from '@/rooms/messages/roomRecords';
import { messageIn, type OpenRoom } from '@/rooms/open-room/openRoom';
import { ROOM_COPY } from '@/rooms/roomCopy';

/**
 * The passage that a message answers. Its sender says whose words those are: a friend's word counts only for what stands
 * in the quoted message. What can't be compared with it is the friend's own quote.
 */
export function shownQuote(room: OpenRoom, message: RoomMessage): ReplyQuote | null {
  const { quote } = bodyOf(message);
  if (!quote) return null;
  const quoted = messageIn(room, quote.mid);
  if (!quoted) {
    if (!quote.text.trim()) return null;
    if (message.mine) return quote;
    const name = fillPlaceholders(copyNow(ROOM_COPY).quotes, [quotedName(room, message)]);
    return { ...quote, name };
  }
  // Since it was written, they may have taken another name.
  const name = quotedName(room, quoted);
  const { body } = bodyOf(quoted);
  const said = passageOf(readableText(quoted), quote.text);
  if (message.mine) return { ...quote, name, text: said ?? quote.text };
  // A photo or a place says nothing that could be quoted.
  const isText = body.kind === 'text' && body.text !== '';
  return { ...quote, name, text: (isText && said) || messageName(quoted) };
}
