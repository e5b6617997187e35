import { createStore } from '@/lib/store';

export const callState = () => ({
  callViewFull: createStore(false),
  callCameraOn: createStore(false),
  callCameraFacing: createStore<'front' | 'back'>('front'),
});
