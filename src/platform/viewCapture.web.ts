import type { View } from 'react-native';
import { captureRef } from 'react-native-view-shot';

/** A browser gives the picture as an address that holds it. */
export const captureView = (view: View): Promise<string> =>
  captureRef(view, { format: 'png', quality: 1, result: 'data-uri' });
