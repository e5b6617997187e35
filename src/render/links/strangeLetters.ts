const scripts = (names: string) =>
  names
    .split(' ')
    .map((name) => `\\p{Script=${name}}`)
    .join('');

/** What stands among Latin letters in honest texts: accents, punctuation, formulas, emoji, and these alphabets. */
const COMMON =
  '\\0-\\u036f\\u1e00-\\u1eff\\u2000-\\u2bff\\u3000-\\u30ff\\ufb00-\\ufb06\\ufe00-\\ufe0f\\uff00-\\uffef' +
  `\\u{1d400}-\\u{1d7ff}\\p{Extended_Pictographic}${scripts('Han Hangul Bopomofo Greek Cyrillic')}`;
/** The others in which people write today. */
const ALPHABETS = scripts(
  'Armenian Georgian Hebrew Arabic Syriac Thaana Devanagari Bengali Gurmukhi Gujarati Oriya Tamil Telugu Kannada ' +
    'Malayalam Sinhala Thai Lao Tibetan Myanmar Khmer Ethiopic Mongolian',
);

/** Letters of rare alphabets pass for Latin ones, and so does a single sign of another among those. */
const STRANGE = new RegExp(`(?![${COMMON}${ALPHABETS}])\\p{L}|(?<=[a-z])[^${COMMON}](?=[a-z.])`, 'iu');

/** Whether somebody may take a sign in a text for another one. */
export const hasStrangeLetters = (text: string): boolean => STRANGE.test(text);
