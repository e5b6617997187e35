import { isUuid } from '@/lib/isUuid';
import { called, record, text } from '@/lib/readers';
import { jsonBody, writeBlock } from './replyMarkup';

/** A passage of an earlier message that somebody answers. */
export type ReplyQuote = { mid: string; name: string; text: string };

const QUOTE = 'qelreply';
const OPENING = `<${QUOTE}>`;
const CLOSING = `</${QUOTE}>`;

const readQuote = record({}, { mid: text, name: called, text });

const blockOf = (content: string): string | null => {
  const end = content.startsWith(OPENING) ? content.indexOf(CLOSING) : -1;
  return end === -1 ? null : content.slice(OPENING.length, end);
};

/** All that the quote in front of a message says: whoever wrote it could put in any words for the assistant. */
export function wordsOfQuote(content: string): string {
  const block = blockOf(content);
  const { mid, ...words } = jsonBody(block) ?? { words: block ?? '' };
  return Object.values(isUuid(mid) || /^\d+$/.test(String(mid)) ? words : { ...words, mid })
    .filter((value) => value !== undefined && value !== '')
    .map((value) => (typeof value === 'string' ? value : JSON.stringify(value)))
    .join(': ');
}

/** Takes the quote off the front of a message of a chat or room. One that can't be read goes without a trace. */
export function splitReplyMsg(content: string | null | undefined): {
  quote: ReplyQuote | null;
  body: string;
} {
  const whole = content ?? '';
  const block = blockOf(whole);
  if (block === null) return { quote: null, body: whole };
  const quote = readQuote(jsonBody(block));
  return {
    quote: quote ? { mid: quote.mid ?? '', name: quote.name ?? '', text: quote.text ?? '' } : null,
    body: whole.slice(OPENING.length + block.length + CLOSING.length).trimStart(),
  };
}

/** Stands in front of the message that answers it. */
export const quotePrefix = (quote: ReplyQuote | null): string => (quote ? writeBlock(QUOTE, quote) : '');

/** The message with a quote in front of it. Without words of its own it carries none. */
export const withReplyQuote = (quote: ReplyQuote | null, body: string): string =>
  body && quotePrefix(quote) + body;
