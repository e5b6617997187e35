import type { View } from 'react-native';
import type { PinPlace } from './measurePinView';

/**
 * The toolkit measures in browsers only after they have painted: with each line of a reply, what stands below it
 * would jump down and back.
 */
export async function measurePinView(
  view: View | null | undefined,
  positiveOnly = true,
): Promise<PinPlace | null> {
  const element: unknown = view;
  if (!(element instanceof HTMLElement) || !element.isConnected) return null;
  const { top, height } = element.getBoundingClientRect();
  return !positiveOnly || height > 0 ? { top, height } : null;
}
