import { type NativeModule, requireOptionalNativeModule } from 'expo';

declare class MemoryWarning extends NativeModule<{ short(): void }> {}

/** Our own, in `modules/`: React Native has an event for it that Android never gives. */
const native = requireOptionalNativeModule<MemoryWarning>('MemoryWarning');

/** The system runs short of memory. */
export function onMemoryWarning(listener: () => void): () => void {
  const subscription = native?.addListener('short', listener);
  return () => subscription?.remove();
}
