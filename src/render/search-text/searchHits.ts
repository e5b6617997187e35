import { foldCase, LOOSE_ACCENT } from './searchSnippets';

export const SEARCH_MARK_STYLE = { color: '#1A1A1A', backgroundColor: '#FFE27A' };

const MAX_QUERY_LENGTH = 200;
const OUTER_PUNCTUATION = /^[\s\p{P}\p{S}]+|[\s\p{P}\p{S}]+$/gu;
/** Code, tags, link targets and superscripts can't contain marks. */
const UNMARKABLE = /```[\s\S]*?(?:```|$)|`[^`\n]*`|<[^<>\n]*>|\]\([^)\n]{0,2000}\)|\^[^^\n]*\^/g;
const ENTITY = /&(?:#(\d{1,7})|#x([\da-f]{1,6})|(amp|lt|gt|quot|apos|nbsp));/iy;
const NAMED_ENTITIES = new Map([
  ['amp', '&'],
  ['lt', '<'],
  ['gt', '>'],
  ['quot', '"'],
  ['apos', "'"],
  ['nbsp', '\u00a0'],
]);
/** Line breaks, and all ASCII punctuation. */
const MARKDOWN_SIGN = /^[\n\r!-/:-@[-`{-~]$/;
/** Emphasis marks are skipped, so that a match may extend across them. */
const EMPHASIS = /^[*_~]$/;

const INVISIBLE = /[\u200b\u2060]/g;
const JOINS_PREVIOUS = new RegExp(`${LOOSE_ACCENT.source}|${INVISIBLE.source}`);

const wordsOf = (query: string) => query.replace(OUTER_PUNCTUATION, '').replace(INVISIBLE, '');

/** A visible character, and the range of the markdown that produces it. `shown` is null if it can't match. */
type VisibleCharacter = { shown: string | null; start: number; end: number };

function entityAt(text: string, start: number): VisibleCharacter | null {
  ENTITY.lastIndex = start;
  const match = ENTITY.exec(text);
  if (!match) return null;
  const [whole, decimal, hex, name] = match;
  const code = decimal ? Number(decimal) : Number.parseInt(hex ?? '', 16);
  const namedCharacter = name && NAMED_ENTITIES.get(name);
  if (name && !namedCharacter) return null;
  const shown = namedCharacter || (code <= 0x10ffff ? String.fromCodePoint(code) : null);
  return { shown: shown && foldCase(shown), start, end: start + whole.length };
}

function visibleCharactersOf(text: string): VisibleCharacter[] {
  const characters: VisibleCharacter[] = [];
  const readPlain = (from: number, to: number) => {
    for (let offset = from; offset < to; ) {
      const character = String.fromCodePoint(text.codePointAt(offset) ?? 0);
      if (EMPHASIS.test(character)) {
        offset += 1;
        continue;
      }
      const last = characters.at(-1);
      if (last?.end === offset && JOINS_PREVIOUS.test(character)) {
        offset += 1;
        last.end = offset;
        continue;
      }
      const entity = character === '&' ? entityAt(text, offset) : null;
      const shown = MARKDOWN_SIGN.test(character) ? null : foldCase(character);
      const visible = entity ?? { shown, start: offset, end: offset + character.length };
      characters.push(visible);
      offset = visible.end;
    }
  };
  let from = 0;
  for (const { 0: span, index } of text.matchAll(UNMARKABLE)) {
    readPlain(from, index);
    characters.push({ shown: null, start: index, end: index + span.length });
    from = index + span.length;
  }
  readPlain(from, text.length);
  return characters;
}

type Span = { start: number; end: number };

/** Splits a match at the emphasis marks in it, and trims each part. */
function visibleParts(text: string, characters: readonly VisibleCharacter[]): Span[] {
  const stretches: Span[] = [];
  for (const { start, end } of characters) {
    const last = stretches.at(-1);
    if (last?.end === start) last.end = end;
    else stretches.push({ start, end });
  }
  return stretches.flatMap(({ start, end }) => {
    const words = text.slice(start, end);
    const first = start + words.length - words.trimStart().length;
    return words.trim() ? [{ start: first, end: first + words.trim().length }] : [];
  });
}

/** The markdown with all matches marked as "==words=="; null without a match. */
export function markSearchHit(text: string, query: string): string | null {
  const queryCharacters = Array.from(wordsOf(query).normalize('NFC'), foldCase);
  const { length } = queryCharacters;
  if (!length || length > MAX_QUERY_LENGTH || queryCharacters.includes('\n')) return null;
  const characters = visibleCharactersOf(text);
  const marks: Span[] = [];
  for (let start = 0; start + length <= characters.length; start++) {
    if (!queryCharacters.every((character, index) => characters[start + index]?.shown === character))
      continue;
    for (const stretch of visibleParts(text, characters.slice(start, start + length))) {
      const before = marks.at(-1);
      // "====" between two marks would be shown as text.
      if (before?.end === stretch.start) before.end = stretch.end;
      else marks.push(stretch);
    }
    // The next match starts behind this one.
    start += length - 1;
  }
  if (!marks.length) return null;
  let marked = '';
  let from = 0;
  for (const { start, end } of marks) {
    marked += `${text.slice(from, start)}==${text.slice(start, end)}==`;
    from = end;
  }
  return marked + text.slice(from);
}

/** Whether the text contains a match that can be marked. */
export const showsSearchHit = (text: string, query: string): boolean => markSearchHit(text, query) !== null;
