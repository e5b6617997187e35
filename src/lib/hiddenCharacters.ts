/**
 * Invisible characters, which can hide or reorder text. Joiners, variation selectors and flag tags are
 * allowed after emoji and non-ASCII letters, which need them.
 */
const HIDDEN = new RegExp(
  '(?!\\ufe0f)(?<![^\\0-\\x7f\\p{Default_Ignorable_Code_Point}]\\ufe0f?|🏴[\\u{e0061}-\\u{e007a}]{1,5})\\p{Default_Ignorable_Code_Point}' +
    '|\\p{Bidi_Control}|(?![\\t\\n\\r])\\p{Cc}',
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
