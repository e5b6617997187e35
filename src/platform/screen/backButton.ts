import { BackHandler } from 'react-native';

/** The newest handler is asked first. One that answers true has dealt with it; else the next is asked. */
export function onBackButton(handler: () => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', handler);
  return () => subscription.remove();
}
