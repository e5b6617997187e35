const MAX_LENGTH = 2000;
/** Texts are cut between words, unless the last word is longer than this. */
const MAX_WORD_LENGTH = 200;

/** The service for calls accepts typed texts of up to 2000 characters. */
export function splitForCall(text: string): { toSend: string; rest: string } {
  const whole = text.trim();
  if (whole.length <= MAX_LENGTH) return { toSend: whole, rest: '' };
  const start = whole.slice(0, MAX_LENGTH);
  const lastSpace = start.slice(-MAX_WORD_LENGTH).search(/\s\S*$/);
  const cutsCharacter = /[\uD800-\uDBFF]$/.test(start);
  const end = lastSpace < 0 ? MAX_LENGTH - Number(cutsCharacter) : MAX_LENGTH - MAX_WORD_LENGTH + lastSpace;
  return { toSend: whole.slice(0, end).trimEnd(), rest: whole.slice(end).trimStart() };
}
