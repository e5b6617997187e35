import type { View } from 'react-native';
import { measurePinView } from './measurePinView';

/**
 * Where words of a message stand in the window. Texts of a phone don't tell: they stand about as far down in their
 * message as `share` of its text comes before them.
 */
export async function measureHit(
  message: View | undefined,
  _words: string,
  share: number,
): Promise<number | null> {
  const place = await measurePinView(message);
  return place && place.top + place.height * share;
}
