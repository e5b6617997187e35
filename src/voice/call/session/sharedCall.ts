import { createStore } from '@/lib/store';
import type { VoiceCallState } from './callState';

export type VoiceCallSession = {
  /** Empty if there is no call. */
  conversationId: string;
  state: VoiceCallState;
  muted: boolean;
  /** Android has given the sound to another app, for instance for a phone call. */
  held: boolean;
  pending: boolean;
  screen: 'off' | 'starting' | 'on';
  /** True if the call ends when the app goes to the background. */
  endsAway: boolean;
};

const NO_CALL: VoiceCallSession = {
  conversationId: '',
  state: 'idle',
  muted: false,
  held: false,
  pending: false,
  screen: 'off',
  endsAway: false,
};

const shared = createStore(NO_CALL);
/** A store of its own, because the level changes many times a second. */
const level = createStore(0);

export const sharedVoiceCall = shared.get;
export const subscribeVoiceCall = shared.subscribe;
export const useSharedVoiceCall = shared.use;
export const useVoiceCallLevel = (): number => level.use();

export function showCall(changes: Partial<VoiceCallSession>) {
  const before = shared.get();
  const isNews = Object.entries(changes).some(([name, value]) => Reflect.get(before, name) !== value);
  if (isNews) shared.set({ ...before, ...changes });
}

export function showNoCall() {
  shared.set(NO_CALL);
  level.set(0);
}

const LEAST_CHANGE = 0.03;

export function showLevel(next: number) {
  const shown = level.get();
  if (Math.abs(next - shown) > LEAST_CHANGE || (next === 0 && shown !== 0)) level.set(next);
}
