import { createStore } from '@/lib/store';
import type { VoiceCallState } from './callState';

/** The one call of the app, as its views show it. */
export type VoiceCallSession = {
  /** Empty while there is no call. */
  conversationId: string;
  state: VoiceCallState;
  muted: boolean;
  /** The system has taken the sound away. */
  held: boolean;
  /** The user speaks, and the words are not yet taken. */
  pending: boolean;
  screen: 'off' | 'starting' | 'on';
  /** It ends when the app goes into the background. */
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
/** Changes many times a second: only the bars read it. */
const level = createStore(0);

export const sharedVoiceCall = shared.get;
export const subscribeVoiceCall = shared.subscribe;
export const useSharedVoiceCall = shared.use;
export const useVoiceCallLevel = (): number => level.use();

/** For the call itself only. */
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
