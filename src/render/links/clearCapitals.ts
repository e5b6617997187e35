/**
 * Each "I" that nobody takes for an "l": "Instagram", "IKEA". In "Iinkedin", "Ig" and "AI-Jazeera", it passes for one.
 */
const CLEAR = /\b(?:I[b-df-hjkmnp-tvwxz][a-z]*[aeiou]|(?=(?:I*[A-HJ-Z]){2})[A-Z]+\b)/g;

/** Any other "I" stays a capital. */
export const withSmallClearI = (text: string): string =>
  text.replace(CLEAR, (letters) => letters.replaceAll('I', 'i'));
