import { type NativeModule, requireOptionalNativeModule } from 'expo';

declare class CallSound extends NativeModule<{ headphonesGone(): void }> {}

const native = requireOptionalNativeModule<CallSound>('CallSound');

/** Called when headphones are disconnected; a player that doesn't pause continues through the loudspeaker. */
export function onHeadphonesGone(listener: () => void): () => void {
  const subscription = native?.addListener('headphonesGone', listener);
  return () => subscription?.remove();
}
