import { foldCase, LOOSE_ACCENT } from './searchSnippets';

export const SEARCH_MARK_STYLE = { color: '#1A1A1A', backgroundColor: '#FFE27A' };

const LONGEST_QUERY = 200;
const EDGES = /^[\s\p{P}\p{S}]+|[\s\p{P}\p{S}]+$/gu;
/** Code, tags, link targets and superscripts can't contain marks. */
const PROTECTED = /```[\s\S]*?(?:```|$)|`[^`\n]*`|<[^<>\n]*>|\]\([^)\n]{0,2000}\)|\^[^^\n]*\^/g;
const ENTITY = /&(?:#(\d{1,7})|#x([\da-f]{1,6})|(amp|lt|gt|quot|apos|nbsp));/iy;
const NAMED = new Map([
  ['amp', '&'],
  ['lt', '<'],
  ['gt', '>'],
  ['quot', '"'],
  ['apos', "'"],
  ['nbsp', '\u00a0'],
]);
const SYNTAX = /^[\n\r!-/:-@[-`{-~]$/;
/** Emphasis marks are skipped, so that a match may extend across them. */
const EMPHASIS = /^[*_~]$/;

const INVISIBLE = /[\u200b\u2060]/g;
const JOINS_PREVIOUS = new RegExp(`${LOOSE_ACCENT.source}|${INVISIBLE.source}`);

const wordsOf = (query: string) => query.replace(EDGES, '').replace(INVISIBLE, '');

/** A visible character, and the range of the markdown that produces it. Null when it can't match. */
type Cell = { shown: string | null; start: number; end: number };

function entityAt(text: string, start: number): Cell | null {
  ENTITY.lastIndex = start;
  const match = ENTITY.exec(text);
  if (!match) return null;
  const [whole, decimal, hex, name] = match;
  const code = decimal ? Number(decimal) : Number.parseInt(hex ?? '', 16);
  const named = name && NAMED.get(name);
  if (name && !named) return null;
  const shown = named || (code <= 0x10ffff ? String.fromCodePoint(code) : null);
  return { shown: shown && foldCase(shown), start, end: start + whole.length };
}

function cellsOf(text: string): Cell[] {
  const cells: Cell[] = [];
  const readPlain = (from: number, to: number) => {
    for (let at = from; at < to; ) {
      const character = String.fromCodePoint(text.codePointAt(at) ?? 0);
      if (EMPHASIS.test(character)) {
        at += 1;
        continue;
      }
      const last = cells.at(-1);
      if (last?.end === at && JOINS_PREVIOUS.test(character)) {
        at += 1;
        last.end = at;
        continue;
      }
      const entity = character === '&' ? entityAt(text, at) : null;
      const shown = SYNTAX.test(character) ? null : foldCase(character);
      const cell = entity ?? { shown, start: at, end: at + character.length };
      cells.push(cell);
      at = cell.end;
    }
  };
  let from = 0;
  for (const { 0: span, index } of text.matchAll(PROTECTED)) {
    readPlain(from, index);
    cells.push({ shown: null, start: index, end: index + span.length });
    from = index + span.length;
  }
  readPlain(from, text.length);
  return cells;
}

type Span = { start: number; end: number };

/** Splits a match at the emphasis marks in it, and trims each part. */
function visibleParts(text: string, cells: readonly Cell[]): Span[] {
  const stretches: Span[] = [];
  for (const { start, end } of cells) {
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
  const characters = Array.from(wordsOf(query).normalize('NFC'), foldCase);
  if (!characters.length || characters.length > LONGEST_QUERY || characters.includes('\n')) return null;
  const cells = cellsOf(text);
  const marks: Span[] = [];
  for (let at = 0; at + characters.length <= cells.length; at++) {
    if (!characters.every((character, index) => cells[at + index]?.shown === character)) continue;
    for (const stretch of visibleParts(text, cells.slice(at, at + characters.length))) {
      const before = marks.at(-1);
      // "====" between two marks would be shown as text.
      if (before?.end === stretch.start) before.end = stretch.end;
      else marks.push(stretch);
    }
    at += characters.length - 1;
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

export const showsSearchHit = (text: string, query: string): boolean => markSearchHit(text, query) !== null;
