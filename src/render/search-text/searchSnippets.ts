import { localizeSearchPlaceholders } from '@/api/records/cardNames';
import { escapeRegExp } from '@/lib/escapeRegExp';
import { withoutAccents } from '@/lib/foldText';
import { oneLine } from '@/lib/oneLine';

/** `end` is exclusive. */
type TextRange = readonly [start: number, end: number];
type MarkedPiece = { text: string; hit: boolean };

/** Lower case without changing the length: the few characters whose lower case is longer stay as they are. */
function lowerCaseOfSameLength(text: string): string {
  const straight = text.replace(/[“”]/g, '"').replace(/[‘’]/g, "'");
  const lower = straight.toLowerCase();
  if (lower.length === text.length) return lower;
  return Array.from(straight, (character) => {
    const small = character.toLowerCase();
    return small.length === character.length ? small : character;
  }).join('');
}

/** Removes case and accents for comparisons. The length of the text stays the same. */
export const foldCase = (text: string): string => withoutAccents(lowerCaseOfSameLength(text));

/** Some keyboards and files write an accent as a separate character after the letter. */
export const LOOSE_ACCENT = /[\u0300-\u036f]/;

/** Like `foldCase`, but the length may change. */
export const normalizeForSearch = (text: string): string => foldCase(text.normalize('NFC'));

const foldedTerms = (terms: readonly string[]) =>
  terms.map((term) => normalizeForSearch(term.trim())).filter(Boolean);

const patternOf = (term: string) =>
  new RegExp(Array.from(term, (letter) => `${escapeRegExp(letter)}${LOOSE_ACCENT.source}*`).join(''), 'g');

export function searchTermRanges(text: string, terms: readonly string[]): TextRange[] {
  const folded = foldCase(text);
  const found: TextRange[] = [];
  for (const term of foldedTerms(terms)) {
    for (const { index, 0: hit } of folded.matchAll(patternOf(term))) found.push([index, index + hit.length]);
  }
  found.sort(([a, aEnd], [b, bEnd]) => a - b || bEnd - aEnd);

  const merged: [number, number][] = [];
  for (const [start, end] of found) {
    const last = merged[merged.length - 1];
    if (last && start <= last[1]) last[1] = Math.max(last[1], end);
    else merged.push([start, end]);
  }
  return merged;
}

/** Hits that the server found, as [start, end]. */
export type ServerRanges = readonly (readonly number[])[];
type MarkOptions = { ranges?: ServerRanges; terms?: readonly string[]; localize?: boolean };

/** The server's ranges are only used if they contain the searched words. */
function usableRanges(
  text: string,
  serverRanges: ServerRanges,
  terms: readonly string[],
): readonly TextRange[] {
  const folded = foldedTerms(terms);
  const ranges = serverRanges.flatMap(([start = -1, end = -1]): TextRange[] =>
    Number.isInteger(start) && Number.isInteger(end) && start >= 0 && start < end && end <= text.length
      ? [[start, end]]
      : [],
  );
  const containTerms =
    !folded.length || ranges.every((range) => folded.includes(normalizeForSearch(text.slice(...range))));
  return ranges.length && containTerms ? ranges : searchTermRanges(text, terms);
}

export function searchMarkPieces(
  text: string,
  { ranges = [], terms = [], localize = true }: MarkOptions,
): MarkedPiece[] {
  const pieces: MarkedPiece[] = [];
  let from = 0;
  const addPlain = (plain: string) => {
    if (plain) pieces.push({ text: localize ? localizeSearchPlaceholders(plain) : plain, hit: false });
  };
  for (const [start, end] of usableRanges(text, ranges, terms)) {
    if (start < from) continue;
    addPlain(text.slice(from, start));
    pieces.push({ text: text.slice(start, end), hit: true });
    from = end;
  }
  addPlain(text.slice(from));
  return pieces;
}

const WIDE = /[\u2e80-\ud7ff\uf900-\ufaff\uff00-\uff60]/;

/** Returns the position that lies `letters` before `index`. Wide characters count as two letters. */
function beginningBefore(text: string, index: number, letters: number): number {
  let start = index;
  for (let left = letters; start > 0; start -= 1) {
    left -= WIDE.test(text.charAt(start - 1)) ? 2 : 1;
    if (left < 0) break;
  }
  return start;
}

const MAX_CUT_WORD = 12;

/**
 * Shortens the beginning of a long text, so that its first match is visible. `lead`: how many letters stay
 * before the match.
 */
export function centerSearchSnippet(text: string, terms: readonly string[], lead = 30): string {
  const line = oneLine(text);
  const [hit] = searchTermRanges(line, terms);
  if (!hit || !beginningBefore(line, hit[0], lead + 4)) return line;
  const cut = beginningBefore(line, hit[0], lead);
  const space = line.indexOf(' ', cut);
  const start = space !== -1 && space < hit[0] && space <= cut + MAX_CUT_WORD ? space + 1 : cut;
  return `…${line.slice(start).replace(/^(?:\.\.\.|…)/, '')}`;
}
