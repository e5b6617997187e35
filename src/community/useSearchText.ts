import { useDebounced } from '@/lib/useDebounced';

const SEARCH_AFTER_MS = 300;

export function useSearchText(typed: string): string {
  const text = typed.trim();
  const settled = useDebounced(text, SEARCH_AFTER_MS);
  return text && settled;
}
