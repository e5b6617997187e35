import { displayText, prepareReplyText } from '@/render/markup/prepareReplyText';
import { splitReplyMsg } from '@/render/markup/replyQuote';
import { plainText } from './plainText';
import { fileMarkerText } from './searchText';

/**
 * Text of a message for copying, sharing and reading aloud. A user's message stays as typed, without the
 * quote to which it replies.
 */
export function messageToPlainText(message: unknown, variant: 'assistant' | 'user' = 'assistant'): string {
  if (typeof message !== 'string' || !message) return '';
  if (variant === 'user')
    return displayText(prepareReplyText(splitReplyMsg(message).body, { variant })).trim();
  return plainText(message, {
    blockText: ({ name, body }) => (name === 'qelbuild' ? fileMarkerText(body) : ''),
    bullet: '• ',
    withImageNames: true,
  });
}
