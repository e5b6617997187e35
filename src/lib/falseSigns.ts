import { named } from './unseenSigns';

/** Ends of lines that are none for a shell, and marks that would turn a comment into a command. */
const NO_ENDS = /[\r\u0085\u2028\u2029\u061c\u200e\u200f\ufeff]/g;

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

/** "‹U+0020›" where something out of sight makes a command another one. */
export const showFalseSigns = (command: string): string =>
  showLastBlanks(command.trimEnd()).replace(NO_ENDS, named);

const WIDE = '[\\p{Script=Han}\\p{Script=Hangul}\\p{Script=Hiragana}\\p{Script=Katakana}]';

/**
 * Whatever isn't on the keys of a terminal. Many signs only look like one that is: between other quotes a command runs,
 * and behind another dash the words of an option are names of files. Wide letters in words, and letters with accents,
 * pass for nothing else.
 */
const FOREIGN = new RegExp(
  `((?:‹U\\+\\w+›|(?!${WIDE}{2}|(?<=${WIDE})${WIDE})[^\\0-\\x7fÀ-ÖØ-öø-ſ]|[\\0-\\x7f](?=\\p{M}))+)`,
  'u',
);

/** A text in parts: each second one looks like signs of a shell, or may do so. */
export const byForeignSigns = (text: string): string[] => text.split(FOREIGN);
