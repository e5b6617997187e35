const LATIN = /[a-z]/i;
const LATIN_OR_BETWEEN = /[a-z' ]/i;

/**
 * Leaves out the Latin words at the end, which the phone's keyboard may still correct: "你好 see" becomes
 * "你好 ".
 */
export function settledText(text: string): string {
  let start = text.length;
  let index = text.length;
  while (index > 0 && LATIN_OR_BETWEEN.test(text[index - 1] ?? '')) {
    index -= 1;
    if (LATIN.test(text[index] ?? '')) start = index;
  }
  return text.slice(0, start);
}
