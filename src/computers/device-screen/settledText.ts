const LATIN = /[a-z]/i;
const IN_WORDS = /[a-z' ]/i;

/** Leaves out the Latin words at the end, which the phone's keyboard may still correct. */
export function settledText(text: string): string {
  let start = text.length;
  let at = text.length;
  while (at > 0 && IN_WORDS.test(text[at - 1] ?? '')) {
    at -= 1;
    if (LATIN.test(text[at] ?? '')) start = at;
  }
  return text.slice(0, start);
}
