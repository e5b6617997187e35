const MOST_LETTERS = 2000;
/** Texts are cut between words, unless the last word is longer than this. */
const LONGEST_WORD = 200;

export function splitForCall(text: string): { said: string; rest: string } {
  const whole = text.trim();
  if (whole.length <= MOST_LETTERS) return { said: whole, rest: '' };
  const start = whole.slice(0, MOST_LETTERS);
  const word = start.slice(-LONGEST_WORD).search(/\s\S*$/);
  const isHalfLetter = /[\uD800-\uDBFF]$/.test(start);
  const end = word < 0 ? MOST_LETTERS - Number(isHalfLetter) : MOST_LETTERS - LONGEST_WORD + word;
  return { said: whole.slice(0, end).trimEnd(), rest: whole.slice(end).trimStart() };
}
