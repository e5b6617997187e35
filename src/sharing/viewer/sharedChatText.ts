import type { SharedConversation } from '@/api/endpoints/people/sharing';
import { splitReplyMsg } from '@/render/markup/messageMarkup';
import { displayText, prepareReplyText } from '@/render/markup/prepareReplyText';

export type SharedMessage = NonNullable<SharedConversation['messages']>[number];
export type SharedAttachment = NonNullable<SharedMessage['attachments']>[number];

const ID = '[\\da-f-]{36}';
const FILE = new RegExp(`/api/share/conversation/${ID}/files/(${ID})(?:[?#]|$)`, 'i');
/** The address may stand in angle brackets, and a title behind it. */
const IMAGE =
  /!\[(?:\\.|[^\]\\]){0,500}\]\(\s*<?((?:https?:\/\/|\/api\/)[^\s<>)]*)>?(?:\s+(?:"[^"]*"|'[^']*'))?\s*\)/gi;

/** The id of the file that an address of a shared chat leads to; "" for all other addresses. */
export const sharedFileId = (address: string): string => FILE.exec(address)?.[1]?.toLowerCase() ?? '';

/** Shown as it is; the server would have to draw other kinds. */
export function isPicture({ mime_type }: SharedAttachment): boolean {
  const type = mime_type?.toLowerCase() ?? '';
  return type.startsWith('image/') && !type.includes('svg');
}

/** The text without the pictures that stand below it as attachments. */
export function textWithoutPictures({ text, attachments }: SharedMessage): string {
  const pictures = new Set((attachments ?? []).filter(isPicture).map(({ id }) => id.toLowerCase()));
  if (!text || !pictures.size || !text.includes('![')) return text ?? '';
  return text
    .replace(IMAGE, (image, address: string) => (pictures.has(sharedFileId(address)) ? '' : image))
    .replace(/\n{3,}/g, '\n\n')
    .trim();
}

/** What a person typed, and the passage that it answers. */
export function typedParts(message: SharedMessage): { quoted: string; words: string } {
  const { quote, body } = splitReplyMsg(textWithoutPictures(message));
  const words = displayText(prepareReplyText(body, { variant: 'user' })).trim();
  return { quoted: quote?.text ?? '', words };
}

export const attachmentWithId = (chat: SharedConversation, id: string): SharedAttachment | undefined =>
  chat.messages
    ?.flatMap(({ attachments }) => attachments ?? [])
    .find((attachment) => attachment.id.toLowerCase() === id);
