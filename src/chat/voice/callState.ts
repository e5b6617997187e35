import { createStore } from '@/lib/store';

export const callState = () => ({
  /** Whether the call is shown in full, and not only by its controls above the composer. */
  callViewFull: createStore(false),
  callCameraOn: createStore(false),
  callCameraFacing: createStore<'front' | 'back'>('front'),
});
