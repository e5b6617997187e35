import { isRecord } from '@/lib/isRecord';

/** Pages of ours say little: what is longer comes from somewhere else. */
const LONGEST = 1000;

/** The record that a page has posted; null for everything else. */
export function pageMessage(text: string, longest = LONGEST): Readonly<Record<string, unknown>> | null {
  if (text.length > longest) return null;
  try {
    const message: unknown = JSON.parse(text);
    return isRecord(message) ? message : null;
  } catch {
    return null;
  }
}
