import type { SharedConversation } from '@/api/endpoints/people/sharing';
import { FAILURE_MARK, textWithoutMark, withoutStopMark } from '@/conversations/transcript/replyMarks';
import { displayText, prepareReplyText } from '@/render/markup/prepareReplyText';
import { splitReplyMsg } from '@/render/markup/replyQuote';

export type SharedMessage = NonNullable<SharedConversation['messages']>[number];
export type SharedAttachment = NonNullable<SharedMessage['attachments']>[number];

const UUID = '[\\da-f-]{36}';
/** "https://api.example/api/share/conversation/CHAT/files/FILE": captures the file's id. */
const SHARED_FILE_ADDRESS = new RegExp(`/api/share/conversation/${UUID}/files/(${UUID})(?:[?#]|$)`, 'i');
/** In markdown, the address can be in angle brackets and followed by a title. */
const MARKDOWN_IMAGE =
  /!\[(?:\\.|[^\]\\]){0,500}\]\(\s*<?((?:https?:\/\/|\/api\/)[^\s<>)]*)>?(?:\s+(?:"[^"]*"|'[^']*'))?\s*\)/gi;

/** "" if the address isn't a file of a shared chat. */
export const sharedFileId = (address: string): string =>
  SHARED_FILE_ADDRESS.exec(address)?.[1]?.toLowerCase() ?? '';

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
    .replace(MARKDOWN_IMAGE, (image, address: string) => (pictures.has(sharedFileId(address)) ? '' : image))
    .replace(/\n{3,}/g, '\n\n')
    .trim();
}

export function replyText(message: SharedMessage): string {
  const text = textWithoutPictures(message);
  return textWithoutMark(text, FAILURE_MARK) ?? withoutStopMark(text);
}

export function userMessageParts(message: SharedMessage): { quotedText: string; text: string } {
  const { quote, body } = splitReplyMsg(textWithoutPictures(message));
  const text = displayText(prepareReplyText(body, { variant: 'user' })).trim();
  return { quotedText: quote?.text ?? '', text };
}

export const attachmentWithId = (chat: SharedConversation, id: string): SharedAttachment | undefined =>
  chat.messages
    ?.flatMap(({ attachments }) => attachments ?? [])
    .find((attachment) => attachment.id.toLowerCase() === id);
