import { parseJson } from '@/lib/parseJson';

/** The JSON value of an answer; text that is none stays as it is. */
export function parsedBody(text: string): unknown {
  const value = parseJson(text);
  return value === undefined ? text || null : value;
}
