import { useDebounced } from '@/lib/useDebounced';

const SEARCH_AFTER_MS = 300;

/** The text to search for: the typed one after a pause in typing, or "" at once when the field is empty. */
export function useSearchText(typed: string): string {
  const text = typed.trim();
  const debouncedText = useDebounced(text, SEARCH_AFTER_MS);
  return text && debouncedText;
}
