import { isRecord } from '@/lib/isRecord';

/** Messages of our pages are short, so longer ones are ignored. */
const MAX_MESSAGE_LENGTH = 1000;

export function pageMessage(
  text: string,
  maxLength = MAX_MESSAGE_LENGTH,
): Readonly<Record<string, unknown>> | null {
  if (text.length > maxLength) return null;
  try {
    const message: unknown = JSON.parse(text);
    return isRecord(message) ? message : null;
  } catch {
    return null;
  }
}
