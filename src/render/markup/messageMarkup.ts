import { nameText, record, text } from '@/lib/readers';
import { jsonBody, writeBlock } from './replyMarkup';

/** A passage of an earlier message that somebody answers. */
export type ReplyQuote = { mid: string; name: string; text: string };

const QUOTE = 'qelreply';
const OPENING = `<${QUOTE}>`;
const CLOSING = `</${QUOTE}>`;

const readQuote = record({}, { mid: text, name: nameText, text });

/** Takes the quote off the front of a message of a chat or room. One that can't be read goes without a trace. */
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

/** Stands in front of the message that answers it. */
export const quotePrefix = (quote: ReplyQuote | null): string => (quote ? writeBlock(QUOTE, quote) : '');

/** The message with a quote in front of it. Without words of its own it carries none. */
export const withReplyQuote = (quote: ReplyQuote | null, body: string): string =>
  body && quotePrefix(quote) + body;
