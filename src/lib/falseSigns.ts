import { asItLooks } from './lookAlikes';
import { named } from './unseenSigns';

/** Drawn like the signs for quotes, comments and joined lines. Within words, some languages need them. */
const LOOKALIKE =
  '[\\u02b9\\u02ba\\u02c8\\u0374\\u0384\\u055a\\u055d\\u05f3\\u05f4\\u1fbd\\u1fbf\\u1fef\\u1ffd\\u1ffe\\u2216\\u22d5\\u29f5\\u29f9\\ua78c\\ufe68\\uff02\\uff03\\uff07\\uff3c]';

/**
 * A shell takes only the plain signs for what they seem to be. Behind any other blank "#" begins no comment, and between
 * other quotes a command runs.
 */
const FALSE_SIGNS = new RegExp(
  [
    '[^\\S \\t\\n](?=[#&|<>-])',
    '(?<=^|[\\s!-/:-@[-`{-~])(?!\\ufe0f)\\p{M}',
    '[\\r\\u0085\\u2028\\u2029\\u037e\\u061c\\u200e\\u200f\\ufeff]',
    // Before the words of an option: they would be names of files.
    '(?<=^|\\s)[\\u2010-\\u2013\\u2212](?=[a-z-])',
    // Feet, minutes and "f′(x)" have them behind a letter or number.
    '(?<![\\p{L}\\p{N}])[\\u2032\\u2033]',
    `(?<!\\p{L})${LOOKALIKE}`,
    `${LOOKALIKE}(?!\\p{L})`,
  ].join('|'),
  'gmu',
);

/** Of bash, PowerShell and older Windows. */
const GOES_ON = /(?:\\|\s[`^])$/;

/** Behind a last blank no line goes on, and no text that is handed in ends: the next such line does that. */
function showLastBlanks(command: string): string {
  const lines = command.split('\n');
  const times = new Map<string, number>();
  for (const line of lines) times.set(line.trimEnd(), (times.get(line.trimEnd()) ?? 0) + 1);
  const shown = lines.map((line) => {
    const text = line.trimEnd();
    const counts = text !== line && text !== '' && (times.get(text) !== 1 || GOES_ON.test(text));
    return counts ? text + named(line.slice(text.length)) : text;
  });
  return shown.join('\n');
}

const HANDED_IN = /<<[-~]?\s*\\?["']?([^\s"'<>|&;()]+)/g;
const BEYOND_ASCII = /[^\0-\x7f]/gu;

/** Behind "<<END" a text ends where it says so in the very same letters: what only looks like that ends nothing. */
function showFalseEnds(command: string): string {
  const ends = new Set(Array.from(command.matchAll(HANDED_IN), ([, end = '']) => asItLooks(end)));
  if (!ends.size) return command;
  return command.replace(/[\p{L}\p{M}\p{N}_]+/gu, (word) => {
    const seen = asItLooks(word);
    return seen.search(BEYOND_ASCII) < 0 && ends.has(seen) ? word.replace(BEYOND_ASCII, named) : word;
  });
}

/** "‹U+00A0›" where something in a command isn't what it looks like. */
export const showFalseSigns = (command: string): string =>
  showLastBlanks(showFalseEnds(command.trimEnd())).replace(FALSE_SIGNS, named);
