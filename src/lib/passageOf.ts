import { oneLine } from './oneLine';

/**
 * A passage that is quoted from a text, with an ellipsis where more stands before or after it: "I owe you" may come out
 * of "I never said that I owe you". Null when the text doesn't hold it. `fold` gives the form in which they are compared.
 */
export function passageOf(text: string, passage: string, fold = oneLine): string | null {
  const [whole, part] = [fold(text), fold(passage)];
  const start = whole.indexOf(part);
  if (!part || start === -1) return null;
  return `${start ? '…' : ''}${oneLine(passage)}${start + part.length < whole.length ? '…' : ''}`;
}
