import { splitReplyMsg } from '@/render/markup/messageMarkup';
import { displayText, prepareReplyText } from '@/render/markup/prepareReplyText';
import { plainText } from './plainText';
import { fileMarkerText } from './searchText';

/** A message as copied, shared or read aloud. What a person typed stays as it was typed, without what it answers. */
export function messageToPlainText(message: unknown, variant: 'assistant' | 'user' = 'assistant'): string {
  if (typeof message !== 'string' || !message) return '';
  if (variant === 'user')
    return displayText(prepareReplyText(splitReplyMsg(message).body, { variant })).trim();
  return plainText(message, {
    blockText: ({ name, body }) => (name === 'qelbuild' ? fileMarkerText(body) : ''),
    bullet: '• ',
    imageNames: true,
  });
}
