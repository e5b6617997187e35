import { createStore } from '@/lib/store';

/** How the chat displays its call. */
export const callState = () => ({
  callViewFull: createStore(false),
  callCameraOn: createStore(false),
  callCameraFacing: createStore<'front' | 'back'>('front'),
});
