import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { TRANSLATION_EN } from '../src/i18n/keyed/en';

const WHOLE_KEY = /['"`](\w+(?:\.\w+)+)['"`]/g;
/** A key whose end is known only at run time; within types, `${string}` names nothing. */
const BUILT_KEY = /`(\w+\.[\w.]*)\$\{(?!string\})/g;

const PHRASE = /^ {2}\| (['"].+['"]);?$/gm;

/** Keys and phrases that the code never names. Phrases are compared with their quotes. */
export function unnamed(code: string, keys: readonly string[], phrases: readonly string[]): string[] {
  const found = (pattern: RegExp) => new Set(Array.from(code.matchAll(pattern), ([, name = '']) => name));
  const whole = found(WHOLE_KEY);
  const beginnings = [...found(BUILT_KEY)];
  const isNamed = (key: string) =>
    whole.has(key.replace(/_plural$/, '')) || beginnings.some((start) => key.startsWith(start));
  return [...keys.filter((key) => !isNamed(key)), ...phrases.filter((phrase) => !code.includes(phrase))];
}

const keysOf = (table: object, prefix = ''): string[] =>
  Object.entries(table).flatMap(([key, entry]) =>
    typeof entry === 'string' ? [prefix + key] : keysOf(entry, `${prefix}${key}.`),
  );

/** The texts translated for tables beside screens, with their quotes. */
export const listedPhrases = (root: string): string[] =>
  Array.from(
    readFileSync(join(root, 'i18n/phrases/phraseList.ts'), 'utf8').matchAll(PHRASE),
    ([, phrase = '']) => phrase,
  );

export function unusedTexts(root: string): string[] {
  const code = readdirSync(root, { recursive: true, encoding: 'utf8' })
    .filter((path) => /(?<!\.test)\.tsx?$/.test(path) && !/^(i18n.(keyed|phrases)|ui.gallery)/.test(path))
    .map((path) => readFileSync(join(root, path), 'utf8'));
  return unnamed(code.join('\n'), keysOf(TRANSLATION_EN), listedPhrases(root)).map(
    (text) => `No screen shows the text ${text}: it can go from all languages`,
  );
}
