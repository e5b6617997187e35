import { DOUBLING_VERBS, IRREGULAR_VERBS, VERBS } from './headlineWords';

const doubling = new Set(DOUBLING_VERBS);
const verbs = new Set(VERBS);

export const isVerb = (word: string): boolean => verbs.has(word.toLowerCase());

export function gerund(verb: string): string {
  const word = verb.toLowerCase();
  const hyphen = word.lastIndexOf('-');
  if (hyphen > 0 && hyphen < word.length - 1) {
    return word.slice(0, hyphen + 1) + gerund(word.slice(hyphen + 1));
  }
  if (word.length > 4 && word.endsWith('ing')) return word;
  if (word.endsWith('ie')) return `${word.slice(0, -2)}ying`;
  if (word === 'be' || /(?:ee|ye|oe)$/.test(word)) return `${word}ing`;
  if (doubling.has(word)) return `${word}${word.at(-1)}ing`;
  return word.length > 2 && word.endsWith('e') ? `${word.slice(0, -1)}ing` : `${word}ing`;
}

const ENDINGS = [
  ['ied', 'y'],
  ['ies', 'y'],
  ['ed', ''],
  ['ed', 'e'],
  ['es', ''],
  ['s', ''],
  ['d', ''],
] as const;

/** "checked" becomes "check"; "" for unknown verbs. */
export function baseVerb(verbForm: string): string {
  const word = verbForm.toLowerCase();
  if (verbs.has(word)) return word;
  const irregular = IRREGULAR_VERBS.get(word);
  if (irregular) return irregular;
  for (const [ending, base] of ENDINGS) {
    if (word.length <= ending.length + 1 || !word.endsWith(ending)) continue;
    const verb = word.slice(0, -ending.length) + base;
    if (verbs.has(verb)) return verb;
  }
  const doubled = /^(.*(.))\2ed$/.exec(word)?.[1] ?? '';
  return verbs.has(doubled) ? doubled : '';
}
