import { isRecord } from '@/lib/isRecord';

/** Messages of our pages are short, so longer ones are ignored. */
const LONGEST = 1000;

export function pageMessage(text: string, longest = LONGEST): Readonly<Record<string, unknown>> | null {
  if (text.length > longest) return null;
  try {
    const message: unknown = JSON.parse(text);
    return isRecord(message) ? message : null;
  } catch {
    return null;
  }
}
