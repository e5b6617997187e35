import { useSettled } from '@/lib/useSettled';

const SEARCH_AFTER_MS = 300;

/** What to search for: the typed text once typing has paused, and nothing as soon as it is gone. */
export function useSearchText(typed: string): string {
  const text = typed.trim();
  const settled = useSettled(text, SEARCH_AFTER_MS);
  return text && settled;
}
