import type { View } from 'react-native';
import { textRanges } from '@/render/search-text/textRanges';

/** Where words of a message stand in the window. */
export async function measureHit(message: View | undefined, words: string): Promise<number | null> {
  const element: unknown = message;
  if (!(element instanceof HTMLElement)) return null;
  const [first] = textRanges(element, words);
  return first ? first.getBoundingClientRect().top : null;
}
