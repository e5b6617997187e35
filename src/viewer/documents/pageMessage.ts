import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';

/** Messages of our pages are short, so longer ones are ignored. */
const MAX_MESSAGE_LENGTH = 1000;

export function pageMessage(
  text: string,
  maxLength = MAX_MESSAGE_LENGTH,
): Readonly<Record<string, unknown>> | null {
  if (text.length > maxLength) return null;
  const message = parseJson(text);
  return isRecord(message) ? message : null;
}
