import { BackHandler } from 'react-native';

/** The newest handler is called first. If it returns false, the next one is called. */
export function onBackButton(handler: () => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', handler);
  return () => subscription.remove();
}
