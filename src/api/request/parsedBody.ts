import { parseJson } from '@/lib/parseJson';

/** The JSON of an answer, the text if it isn't JSON, or null if it's empty. */
export function parsedBody(text: string): unknown {
  const value = parseJson(text);
  return value === undefined ? text || null : value;
}
