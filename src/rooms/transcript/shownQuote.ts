import { oneLine } from '@/lib/oneLine';
import type { ReplyQuote } from '@/render/markup/messageMarkup';
import { bodyOf, messageName, readableText } from '@/rooms/messages/messageBody';
import { contactOf, msgSenderName } from '@/rooms/messages/roomNames';
import type { RoomMessage } from '@/rooms/messages/roomRecords';
import { messageIn, type OpenRoom } from '@/rooms/open-room/openRoom';

/**
 * The passage that a message answers. Its sender says whose words those are: a friend's word counts only for what they
 * wrote themselves, and for what stands in the quoted message.
 */
export function shownQuote(room: OpenRoom, message: RoomMessage): ReplyQuote | null {
  const { quote } = bodyOf(message);
  if (!quote) return null;
  const quoted = messageIn(room, quote.mid);
  if (!quoted) {
    const isTheirs = message.mine || quote.name === contactOf(room.snapshot.get())?.name;
    return isTheirs ? quote : { ...quote, name: '' };
  }
  // Since it was written, they may have taken another name.
  const name = msgSenderName(room, quoted);
  if (message.mine) return { ...quote, name };
  const { body } = bodyOf(quoted);
  // A photo or a place says nothing that could be quoted.
  const isSaid =
    body.kind === 'text' && body.text !== '' && oneLine(readableText(quoted)).includes(oneLine(quote.text));
  return { ...quote, name, text: isSaid ? quote.text : messageName(quoted) };
}
