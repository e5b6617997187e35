import { type NativeModule, requireOptionalNativeModule } from 'expo';

declare class MemoryWarning extends NativeModule<{ short(): void }> {}

/** Our own module in `modules/`, because React Native's "memoryWarning" event never fires on Android. */
const native = requireOptionalNativeModule<MemoryWarning>('MemoryWarning');

export function onMemoryWarning(listener: () => void): () => void {
  const subscription = native?.addListener('short', listener);
  return () => subscription?.remove();
}
