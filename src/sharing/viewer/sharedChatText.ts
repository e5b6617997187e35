import type { SharedConversation } from '@/api/endpoints/people/sharing';
import { splitReplyMsg } from '@/render/markup/messageMarkup';
import { displayText, prepareReplyText } from '@/render/markup/prepareReplyText';

export type SharedMessage = NonNullable<SharedConversation['messages']>[number];
export type SharedAttachment = NonNullable<SharedMessage['attachments']>[number];

const ID = '[\\da-f-]{36}';
const FILE = new RegExp(`/api/share/conversation/${ID}/files/(${ID})(?:[?#]|$)`, 'i');
/** In markdown, the address can be in angle brackets and followed by a title. */
const IMAGE =
  /!\[(?:\\.|[^\]\\]){0,500}\]\(\s*<?((?:https?:\/\/|\/api\/)[^\s<>)]*)>?(?:\s+(?:"[^"]*"|'[^']*'))?\s*\)/gi;

/** "" if the address isn't a file of a shared chat. */
export const sharedFileId = (address: string): string => FILE.exec(address)?.[1]?.toLowerCase() ?? '';

/** Phones can't display SVGs without the server's help. */
export function isPicture({ mime_type }: SharedAttachment): boolean {
  const type = mime_type?.toLowerCase() ?? '';
  return type.startsWith('image/') && !type.includes('svg');
}

/** Removes pictures from the text that are also attachments, which are shown below the text. */
export function textWithoutPictures({ text, attachments }: SharedMessage): string {
  const pictures = new Set((attachments ?? []).filter(isPicture).map(({ id }) => id.toLowerCase()));
  if (!text || !pictures.size || !text.includes('![')) return text ?? '';
  return text
    .replace(IMAGE, (image, address: string) => (pictures.has(sharedFileId(address)) ? '' : image))
    .replace(/\n{3,}/g, '\n\n')
    .trim();
}

export function typedParts(message: SharedMessage): { quoted: string; words: string } {
  const { quote, body } = splitReplyMsg(textWithoutPictures(message));
  const words = displayText(prepareReplyText(body, { variant: 'user' })).trim();
  return { quoted: quote?.text ?? '', words };
}

export const attachmentWithId = (chat: SharedConversation, id: string): SharedAttachment | undefined =>
  chat.messages
    ?.flatMap(({ attachments }) => attachments ?? [])
    .find((attachment) => attachment.id.toLowerCase() === id);
