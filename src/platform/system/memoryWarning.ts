import { type NativeModule, requireOptionalNativeModule } from 'expo';

declare class MemoryWarning extends NativeModule<{ short(): void }> {
  takeReturn(): boolean;
}

/** Our own, in `modules/`: React Native has an event for it that Android never gives. */
const native = requireOptionalNativeModule<MemoryWarning>('MemoryWarning');

/** The system runs short of memory. */
export function onMemoryWarning(listener: () => void): () => void {
  const subscription = native?.addListener('short', listener);
  return () => subscription?.remove();
}

/** The system had ended the app behind others, and its user comes back to it as if it were still there. Told once. */
export const isBroughtBack = (): boolean => native?.takeReturn() === true;
