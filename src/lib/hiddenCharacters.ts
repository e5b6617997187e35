const INVISIBLE = '\\p{Default_Ignorable_Code_Point}';
/** Asks for the coloured form of an emoji, as in "❤️". */
const EMOJI_STYLE = '\\ufe0f';
const EMOJI_OR_FOREIGN_LETTER = `[^\\0-\\x7f${INVISIBLE}]${EMOJI_STYLE}?`;
/** Flags of regions, such as Scotland's, are a black flag and invisible letters. */
const BEGUN_FLAG = '🏴[\\u{e0061}-\\u{e007a}]{1,5}';

/**
 * Characters that can hide or reorder text. Invisible ones are allowed after emoji and non-ASCII letters,
 * which need them.
 */
const HIDDEN = new RegExp(
  [
    `(?!${EMOJI_STYLE})(?<!${EMOJI_OR_FOREIGN_LETTER}|${BEGUN_FLAG})${INVISIBLE}`,
    '\\p{Bidi_Control}',
    '(?![\\t\\n\\r])\\p{Cc}',
  ].join('|'),
  'gu',
);

export const withoutHidden = (text: string): string => text.replace(HIDDEN, '');

const codeOf = (character: string) => character.codePointAt(0)?.toString(16).toUpperCase().padStart(4, '0');

/** Writes hidden characters as "‹U+202E›", for texts that the user is asked to agree to. */
export const showHidden = (text: string): string =>
  text.replace(HIDDEN, (character) => `‹U+${codeOf(character)}›`);

/** Turns several empty lines into one, so that they can't push text off the screen. */
export const cutEmptyLines = (text: string): string =>
  text
    .replace(/\n(?:[^\S\n]*\n)+/g, '\n\n')
    .replace(/^\s*\n/, '')
    .trimEnd();
