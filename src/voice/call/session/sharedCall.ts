import { createStore } from '@/lib/store';
import { appState } from '@/platform/system/appState';
import type { VoiceCallState } from './callState';

export type VoiceCallSession = {
  /** Empty if there is no call. */
  conversationId: string;
  state: VoiceCallState;
  muted: boolean;
  /** Android has given the sound to another app, for instance for a phone call. */
  held: boolean;
  /** The user has begun to speak, and the server hasn't confirmed the words yet. */
  pending: boolean;
  screen: 'off' | 'starting' | 'on';
  /** True if the call ends when the app goes to the background. */
  endsInBackground: boolean;
};

const NO_CALL: VoiceCallSession = {
  conversationId: '',
  state: 'idle',
  muted: false,
  held: false,
  pending: false,
  screen: 'off',
  endsInBackground: false,
};

const shared = createStore(NO_CALL);
/** A store of its own, because the level changes many times a second. */
const level = createStore(0);

export const sharedVoiceCall = shared.get;
export const subscribeVoiceCall = shared.subscribe;
export const useSharedVoiceCall = shared.use;
export const useVoiceCallLevel = (): number => level.use();

export function updateSharedCall(changes: Partial<VoiceCallSession>) {
  const before = shared.get();
  const hasChanged = Object.entries(changes).some(([name, value]) => Reflect.get(before, name) !== value);
  if (hasChanged) shared.set({ ...before, ...changes });
}

export function clearSharedCall() {
  shared.set(NO_CALL);
  level.set(0);
}

const MIN_LEVEL_CHANGE = 0.03;

export function updateCallLevel(measured: number) {
  // In the background, Android queues the animations that each level starts, and runs all of them on return.
  const next = appState.current() === 'background' ? 0 : measured;
  const shown = level.get();
  if (Math.abs(next - shown) > MIN_LEVEL_CHANGE || (next === 0 && shown !== 0)) level.set(next);
}
