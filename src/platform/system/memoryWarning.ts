import { AppState } from 'react-native';

/** Android gives this warning only where its app framework passes it on; browsers never do. */
export function onMemoryWarning(listener: () => void): () => void {
  const subscription = AppState.addEventListener('memoryWarning', listener);
  // Browsers know the event but give no subscription for it.
  return () => subscription?.remove();
}
