import { nameText, record, text } from '@/lib/readers';
import { jsonBody, writeBlock } from './replyMarkup';

export type ReplyQuote = { mid: string; name: string; text: string };

const QUOTE = 'qelreply';
const OPENING = `<${QUOTE}>`;
const CLOSING = `</${QUOTE}>`;

const readQuote = record({}, { mid: text, name: nameText, text });

/**
 * Splits a message of a chat or room into the quote at its start and the text. A quote that can't be read is
 * dropped.
 */
export function splitReplyMsg(content: string | null | undefined): {
  quote: ReplyQuote | null;
  body: string;
} {
  const whole = content ?? '';
  const end = whole.startsWith(OPENING) ? whole.indexOf(CLOSING) : -1;
  if (end === -1) return { quote: null, body: whole };
  const quote = readQuote(jsonBody(whole.slice(OPENING.length, end)));
  return {
    quote: quote ? { mid: quote.mid ?? '', name: quote.name ?? '', text: quote.text ?? '' } : null,
    body: whole.slice(end + CLOSING.length).trimStart(),
  };
}

export const quotePrefix = (quote: ReplyQuote | null): string => (quote ? writeBlock(QUOTE, quote) : '');

export const withReplyQuote = (quote: ReplyQuote | null, body: string): string =>
  body && quotePrefix(quote) + body;
