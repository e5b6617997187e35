import { type NativeModule, requireOptionalNativeModule } from 'expo';

type Events = {
  /** The system is short of memory. */
  short(): void;
};
declare class MemoryWarning extends NativeModule<Events> {}

/** Our own module in `modules/`, because React Native's "memoryWarning" event never fires on Android. */
const native = requireOptionalNativeModule<MemoryWarning>('MemoryWarning');

export function onMemoryWarning(listener: () => void): () => void {
  const subscription = native?.addListener('short', listener);
  return () => subscription?.remove();
}
