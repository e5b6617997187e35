const isHigh = (unit: number) => unit >= 0xd800 && unit < 0xdc00;

/** What was typed and the computer hasn't got. */
export function unsentText(sent: string, typed: string): string {
  let same = 0;
  while (same < typed.length && sent[same] === typed[same]) same += 1;
  // Never half a character.
  if (same && isHigh(typed.charCodeAt(same - 1))) same -= 1;
  return typed.slice(same);
}

const LATIN = /[a-z]/i;
const IN_WORDS = /[a-z' ]/i;

/** The text without the Latin words at its end, which the phone's keyboard may still change. */
export function settledText(text: string): string {
  let start = text.length;
  let at = text.length;
  while (at > 0 && IN_WORDS.test(text[at - 1] ?? '')) {
    at -= 1;
    if (LATIN.test(text[at] ?? '')) start = at;
  }
  return text.slice(0, start);
}
