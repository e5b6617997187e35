/*
 * Subscribes to Android's back button; a handler returning true keeps older ones from running.
 */
import { BackHandler } from 'react-native';

export function onBackButton(handler: () => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', handler);
  return () => subscription.remove();
}
