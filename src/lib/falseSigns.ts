import { named } from './unseenSigns';

/** Drawn like the signs for quotes, comments and joined lines. Within words, some languages need them. */
const LOOKALIKE =
  '[\\u02b9-\\u02bc\\u02c8\\u02ee\\u05f3\\u05f4\\u2032\\u2033\\u2216\\u29f5\\u29f9\\ua78c\\ufe68\\uff02\\uff03\\uff07\\uff3c]';

/**
 * A shell takes only the plain signs for what they seem to be. Behind any other blank "#" begins no comment, between
 * other quotes a command runs, and behind a last blank no line goes on and no text that is handed in ends.
 */
const FALSE_SIGNS = new RegExp(
  [
    '(?<=\\S)[^\\S\\n]+$',
    '[^\\S \\t\\n](?=[#&|<>])',
    '(?<=^|\\s)\\p{M}',
    '[\\r\\u0085\\u2028\\u2029\\u061c\\u200e\\u200f\\ufeff]',
    `(?<!\\p{L})${LOOKALIKE}`,
    `${LOOKALIKE}(?!\\p{L})`,
  ].join('|'),
  'gmu',
);

/** "‹U+00A0›" where something in a command isn't what it looks like. */
export const showFalseSigns = (command: string): string => command.trimEnd().replace(FALSE_SIGNS, named);
