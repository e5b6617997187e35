import { type NativeModule, requireOptionalNativeModule } from 'expo';

declare class CallSound extends NativeModule<{ headphonesGone(): void }> {}

/** Browsers leave that to the computer. */
const native = requireOptionalNativeModule<CallSound>('CallSound');

/** They were pulled out, or are out of reach: what sounds goes on aloud, and no library of ours stops it. */
export function onHeadphonesGone(listener: () => void): () => void {
  const subscription = native?.addListener('headphonesGone', listener);
  return () => subscription?.remove();
}
