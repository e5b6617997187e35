import { parseJson } from '@/lib/parseJson';

export function parsedBody(text: string): unknown {
  const value = parseJson(text);
  return value === undefined ? text || null : value;
}
