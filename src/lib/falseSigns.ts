import { byLookAlikes } from './lookAlikeLetters';

const named = (signs: string) => `‹U+${signs.codePointAt(0)?.toString(16).toUpperCase().padStart(4, '0')}›`;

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

/** Of Latin names and words. "ď", "ģ", "ľ" and "ť" seem to have a quote beside them, and "ı" passes for "i". */
const ACCENTED = 'À-ÖØ-öø-ĎĐ-ġĤ-İĶķĹ-ļŁ-ňŌ-ŤŦ-žƠơƯưȘ-țẠ-ỹ';
const KANA = 'ぁ-ゖァ-ヺ';
const OTHER_WIDE = '々㐀-䶿一-鿿가-힣';
/** Dates, counts and small words, as in "2024年3月" and "用git". None is drawn like a sign of a shell. */
const WORDS_ALONE =
  '年月日号號时時秒周週版图圖表页頁第章课課班组組份张張的和与與在把用从從到给給将將按对對년월을를은는';
const WIDE = `(?:[${KANA}](?:ー|(?!ー))|[${OTHER_WIDE}])`;

/** Faces, people and things in colour, with what joins them. Among the others are strokes, dots, letters and "$". */
const PICTURES =
  '✅❌✨❤\\u{1f300}-\\u{1f4ae}\\u{1f4c0}-\\u{1f4ff}\\u{1f600}-\\u{1f64f}\\u{1f680}-\\u{1f6ff}\\u{1f900}-\\u{1f9ff}\\ufe0f\\u200d';

const foreignBut = (known: string) => [
  '‹[^›]*›',
  `[^\\0-\\x7f${ACCENTED}${KANA}ー${OTHER_WIDE}${PICTURES}${known}]`,
  `[\\0-\\x7f${ACCENTED}](?=\\p{M})`,
];
const partsAt = (foreign: readonly string[]) => new RegExp(`((?:${foreign.join('|')})+)`, 'u');

const IN_CODE = partsAt([
  ...foreignBut(''),
  `(?<![${KANA}])ー`,
  // Alone, or with its likes, a wide letter is no word: "一一" passes for an option, and "丨丨" for "or".
  `(?<!${WIDE})(?![${WORDS_ALONE}])(${WIDE})\\2*(?!${WIDE})`,
]);

/** Of people who write otherwise: which of their letters pass for others, their words tell. */
const ALPHABETS = ['Cyrillic', 'Greek', 'Arabic', 'Hebrew', 'Devanagari', 'Thai']
  .map((script) => `\\p{Script=${script}}`)
  .join('');

/** Of sentences, amounts and lists of people. */
const OF_WORDS = '，。、：；！？（）《》「」『』“”„«»‘’–—…·×¿¡０-９¢¥￥€£₩₫₽₹₴₪฿₱₺₦₸،؛؟';
const IN_WORDS = partsAt([
  ...foreignBut(`${OF_WORDS}${ALPHABETS}`),
  // Within an address they pass for "x" and "i".
  '(?<=[a-z])[×¡](?=[a-z@.])|¡(?=[\\w.+-]{1,64}@)',
]);

/**
 * A text in parts: each second one is neither on the keys of a terminal nor a word, and may only look like signs of a
 * shell. Between other quotes a command runs, and behind another dash the words of an option are names of files.
 */
export const byForeignSigns = (text: string): string[] =>
  text.split(IN_CODE).filter((_, place) => place % 3 < 2);

/** The same where nothing runs: letters of other scripts still pass for those of somebody's name or address. */
export const byForeignLetters = (text: string): string[] =>
  byLookAlikes(text).flatMap((part, place) =>
    // An accent may be a sign of its own.
    place % 2 ? [part] : part.normalize('NFC').split(IN_WORDS),
  );
