const scripts = (names: string) =>
  names
    .split(' ')
    .map((name) => `\\p{Script=${name}}`)
    .join('');

/** What stands among Latin letters in honest texts: accents, punctuation, formulas, emoji, and these alphabets. */
const COMMON =
  '\\0-\\u036f\\u0384-\\u03f1\\u03f5\\u1d2c-\\u1d6a\\u1d9b-\\u1dbf\\u1e00-\\u1fff\\u2000-\\u2bff\\u3000-\\u30ff' +
  '\\ufb00-\\ufb06\\ufe00-\\ufe0f\\uff00-\\uffef\\u{1d400}-\\u{1d7ff}\\u{1f1e6}-\\u{1f1ff}' +
  `\\p{Extended_Pictographic}${scripts('Han Hangul Bopomofo Cyrillic')}`;
/** The others in which people write today, with the sign that stretches Arabic words. */
const ALPHABETS = `\\u0640${scripts(
  'Armenian Georgian Hebrew Arabic Syriac Thaana Devanagari Bengali Gurmukhi Gujarati Oriya Tamil Telugu Kannada ' +
    'Malayalam Sinhala Thai Lao Tibetan Myanmar Khmer Ethiopic Mongolian Yi Javanese Balinese Sundanese Nko Adlam',
)}`;

/** Letters of rare alphabets pass for Latin ones, and so do one or two signs of another among those. */
const STRANGE = new RegExp(`(?![${COMMON}${ALPHABETS}])\\p{L}|(?<=[a-z.])[^${COMMON}]{1,2}(?=[a-z.])`, 'iu');

/** Whether somebody may take a sign in a text for another one. */
export const hasStrangeLetters = (text: string): boolean => STRANGE.test(text);
