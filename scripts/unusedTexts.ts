import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { TRANSLATION_EN } from '../src/i18n/keyed/en';

const WHOLE_KEY = /['"`](\w+(?:\.\w+)+)['"`]/g;
/** A key whose end is known only when the app runs; in a type, `${string}` names nothing. */
const BUILT_KEY = /`(\w+\.[\w.]*)\$\{(?!string\})/g;

const PHRASE = /^ {2}\| (['"].+['"]);?$/gm;

/** The keys and phrases that the code names nowhere. Phrases are compared as they are written, with their quotes. */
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

/** The texts that are translated for tables beside screens, with their quotes. */
export const listedPhrases = (root: string): string[] =>
  Array.from(
    readFileSync(join(root, 'i18n/phrases/phraseList.ts'), 'utf8').matchAll(PHRASE),
    ([, phrase = '']) => phrase,
  );

/** What is translated into every language, though no screen shows it. */
export function unusedTexts(root: string): string[] {
  const code = readdirSync(root, { recursive: true, encoding: 'utf8' })
    .filter((path) => /(?<!\.test)\.tsx?$/.test(path) && !/^i18n.(keyed|phrases)/.test(path))
    .map((path) => readFileSync(join(root, path), 'utf8'));
  return unnamed(code.join('\n'), keysOf(TRANSLATION_EN), listedPhrases(root)).map(
    (text) => `No screen shows the text ${text}: it can go from all languages`,
  );
}
