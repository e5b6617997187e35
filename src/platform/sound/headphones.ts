import { type NativeModule, requireOptionalNativeModule } from 'expo';

declare class CallSound extends NativeModule<{ headphonesGone(): void }> {}

/** Null in browsers, where the operating system handles headphones. */
const native = requireOptionalNativeModule<CallSound>('CallSound');

/**
 * Called when headphones are unplugged or disconnected. Without a pause, the sound would continue through the
 * loudspeaker.
 */
export function onHeadphonesGone(listener: () => void): () => void {
  const subscription = native?.addListener('headphonesGone', listener);
  return () => subscription?.remove();
}
