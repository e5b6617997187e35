import { calendarDay } from '@/i18n/localClock';
import { firstCharacters, lastCharacters } from '@/lib/cutText';
import { parseTs } from '@/lib/timestamps';
import { citationNodeId } from '@/render/markup/citationLinks';
import { plainText } from '@/render/plain-text/plainText';
import { tagBlocks } from '../markup/replyMarkup';

const MAX_LOOKBACK = 1200;
const MIN_CLAIM_LENGTH = 8;
const MAX_CLAIM_LENGTH = 300;
const MAX_CONTEXT_LENGTH = 500;
const MAX_DATE_LENGTH = 24;

const wordsOf = (markdown: string) =>
  plainText(markdown, {
    blockText: ({ name }) => (name === 'qelciteg' ? '' : '\n'),
    bullet: '',
    withImageNames: false,
  })
    .replace(/^[ \t]*\d+[.)][ \t]+/gm, '')
    .replace(/[ \t|]+/g, ' ');

const CLOSING_SIGNS = /[\s。！？；!?;.…,，、:：]+$/;
const SENTENCE_END = /[。！？；!?;\n]|\.(?=\s)/g;

function lastSentence(text: string): { words: string; start: number } {
  const body = text.replace(CLOSING_SIGNS, '');
  let start = 0;
  for (const { index } of body.matchAll(SENTENCE_END)) start = index + 1;
  return { words: body.slice(start).trim(), start };
}

/** The statement that these citations back: the sentence before the first of them. */
export function citationClaim(reply: string, ids: readonly string[]): string {
  if (!ids.length || !reply.includes('<qelciteg>')) return '';
  const blocks = tagBlocks(reply);
  const citation = blocks.find(({ name, body }) => name === 'qelciteg' && ids.includes(citationNodeId(body)));
  if (!citation) return '';
  const earliest = Math.max(0, citation.start - MAX_LOOKBACK);
  const cutBlock = blocks.find(({ start, end }) => start < earliest && end > earliest);
  const before = wordsOf(reply.slice(cutBlock?.end ?? earliest, citation.start));

  const { words, start } = lastSentence(before);
  const isShort = start > 0 && Array.from(words).length < MIN_CLAIM_LENGTH;
  const claim = isShort ? `${lastSentence(before.slice(0, start)).words} ${words}`.trim() : words;
  return lastCharacters(claim, MAX_CLAIM_LENGTH);
}

/** The end of a text in plain words. It tells the service what the reply says about a card's results. */
export function cardContext(markdown: string): string {
  const lines = wordsOf(markdown)
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean);
  return lastCharacters(lines.join('\n'), MAX_CONTEXT_LENGTH);
}

/** The date in the device's time zone. A text that isn't a date is only shortened. */
export function citationDate(value: unknown): string {
  const date = typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';
  if (!/^\d{4}-\d{2}-\d{2}(?:$|[T ])/.test(date)) return firstCharacters(date, MAX_DATE_LENGTH);
  const time = date.length > 10 ? parseTs(date) : null;
  return time ? calendarDay(time) : date.slice(0, 10);
}
