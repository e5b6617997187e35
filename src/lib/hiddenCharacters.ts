/**
 * Characters that draw nothing and can hide or reorder text. After emoji and letters outside ASCII, a joiner,
 * a variation selector or the region of a flag may stay.
 */
const HIDDEN = new RegExp(
  '(?!\\ufe0f)(?<![^\\0-\\x7f\\p{Default_Ignorable_Code_Point}]\\ufe0f?|🏴[\\u{e0061}-\\u{e007a}]{1,5})\\p{Default_Ignorable_Code_Point}' +
    '|\\p{Bidi_Control}|(?![\\t\\n\\r])\\p{Cc}',
  'gu',
);

export const withoutHidden = (text: string): string => text.replace(HIDDEN, '');

const codeOf = (character: string) => character.codePointAt(0)?.toString(16).toUpperCase().padStart(4, '0');

/** Makes hidden characters visible as "‹U+202E›". Used where people agree to a text. */
export const showHidden = (text: string): string =>
  text.replace(HIDDEN, (character) => `‹U+${codeOf(character)}›`);

/** Cuts runs of empty lines to one, so that they can't push text out of sight. */
export const cutEmptyLines = (text: string): string =>
  text
    .replace(/\n(?:[^\S\n]*\n)+/g, '\n\n')
    .replace(/^\s*\n/, '')
    .trimEnd();
