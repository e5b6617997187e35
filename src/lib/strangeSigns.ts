import { named } from './unseenSigns';

/** What a shell takes as it stands: a sign behind a backslash, quoted words, and comments. */
const TEXT = [
  '\\\\[^]',
  "\\$'[^'\\\\]*(?:\\\\[^][^'\\\\]*)*'",
  "'[^']*'",
  '"[^"\\\\]*(?:\\\\[^][^"\\\\]*)*"',
  '(?<![^\\s;&|(])#.*',
].join('|');

/** So are the lines behind the one with "<<END", up to that word. */
const HANDED_IN = '(?<!<)<<[-~]?\\s*["\'\\\\]?([^\\s"\'<>|&;()]+)(.*)(\\n(?:[^]*?\\n)??\\t*\\2(?!.))';

/** What stands without quotes in names of files and short words, and passes for no sign of a shell. */
const OF_NAMES = [
  '[\\p{Extended_Pictographic}\\p{Sc}（）《》【】「」『』、。，！？：…·・•°×→✓✗]',
  '(?<=[\\p{L}\\p{N}]|\\\\ )[\\p{Pd}’](?=[\\p{L}\\p{N}\\\\])',
  '\\p{Pd}(?![\\p{L}\\p{N}\\p{Pd}])',
  // In times and numbers.
  '(?<=\\d)\\p{Zs}(?=[\\p{L}\\p{N}])',
].join('|');

/** Before plain letters one of another script may pass for a stroke or quote. Most of these two don't. */
const ALONE = '(?<![\\p{L}\\p{M}\\p{N}])(?!\\p{Script=Latin}|\\p{Script=Han})\\p{L}(?=[A-Za-z])|[ǀ-ǃ]';

const STRANGE = new RegExp(
  `(${TEXT})|${HANDED_IN}|(?![\\0-\\x7f]|${OF_NAMES})(?:[\\p{P}\\p{S}\\p{Zs}\\u02b0-\\u02ff]|${ALONE})`,
  'gu',
);

/** Between double quotes it runs all the same. "$(cat <<END" is how long texts are given. */
const WITHIN = /(?<!\\)(?:\$\((?!cat <<)(?:[^()]|\([^()]*\))*|`[^`]*`)/g;

const TO_SHELL = /(?<![\w./-])(?:(?:ba|da|k|pw|s|z)?sh|eval|powershell)\b[^;&|]*$/;

/** Texts within texts: nobody writes so many, and a device would run out of memory. */
const DEEPEST = 9;

/** Behind "<<-" tabs may stand before the last word, and else nothing. */
const showIndented = (lines: string, end: string, mayHaveTabs: boolean) =>
  lines.replace(/^([ \t])([ \t]*)(\S+)$/gm, (line, blank: string, more: string, word: string) =>
    word !== end || (mayHaveTabs && !(blank + more).includes(' ')) ? line : named(blank) + more + word,
  );

/**
 * "‹U+201C›" for whatever only looks like a sign that a shell knows: between other quotes a command runs, behind another
 * dash the words of an option are names of files, and another blank parts nothing.
 */
export const showStrangeSigns = (command: string, depth = 0): string =>
  command.replace(STRANGE, (found, text?: string, end = '', rest = '', handedIn = '', place = 0) => {
    const showRun = (words: string) => (depth < DEEPEST ? showStrangeSigns(words, depth + 1) : words);
    const inText = (words: string) => {
      const before = command.slice(command.lastIndexOf('\n', place) + 1, place);
      return TO_SHELL.test(before + rest) ? showRun(words) : words;
    };
    if (handedIn) {
      const head = found.slice(0, -(rest + handedIn).length);
      const lines = showIndented(inText(handedIn), end, head.startsWith('<<-'));
      return head + showStrangeSigns(rest) + lines;
    }
    if (text === undefined) return named(found);
    const [quote] = /^\$?["']/.exec(text) ?? [''];
    if (!quote) return text;
    const words = text.slice(quote.length, -1);
    return quote + inText(quote === '"' ? words.replace(WITHIN, showRun) : words) + quote.slice(-1);
  });
