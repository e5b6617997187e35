import { isRecord } from '@/lib/isRecord';

/** Messages of our pages are short, so longer ones are ignored. */
const LONGEST = 1000;

/** The object that a page has posted as JSON; null for anything else. */
export function pageMessage(text: string, longest = LONGEST): Readonly<Record<string, unknown>> | null {
  if (text.length > longest) return null;
  try {
    const message: unknown = JSON.parse(text);
    return isRecord(message) ? message : null;
  } catch {
    return null;
  }
}
