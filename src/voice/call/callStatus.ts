import type { VoiceCallSession } from './session/sharedCall';
import type { VoiceCopy } from './voiceCopy';

const DOT = ' · ';

type Shown = Pick<VoiceCallSession, 'state' | 'muted' | 'held' | 'screen' | 'pending'>;

function work(state: Shown['state'], copy: VoiceCopy): string | null {
  if (state === 'thinking') return copy.thinking;
  if (state === 'searching') return copy.searching;
  return state === 'working' ? copy.working : null;
}

const speech = (copy: VoiceCopy) => [copy.speaking, copy.tapToInterrupt].join(DOT);

export function toolbarStatus({ state, muted, held, screen }: Shown, copy: VoiceCopy): string {
  if (held) return copy.held;
  if (state === 'connecting') return copy.connecting;
  if (state === 'speaking') return speech(copy);
  const idle = screen === 'on' ? copy.sharing : copy.listening;
  return work(state, copy) ?? (muted ? copy.muted : idle);
}

/** In other chats, a tap on the bar opens the call instead of interrupting the assistant. */
export const elsewhereStatus = (call: Shown, copy: VoiceCopy): string =>
  call.state === 'speaking' && !call.held ? copy.speaking : toolbarStatus({ ...call, screen: 'off' }, copy);

export function fullStatus({ state, muted, held, screen, pending }: Shown, copy: VoiceCopy): string {
  if (held) return copy.held;
  if (state === 'connecting') return copy.connecting;
  if (state === 'speaking') return speech(copy);
  if (muted) return copy.muted;
  const idle = screen === 'on' ? copy.sharing : pending ? copy.hearing : copy.ready;
  return work(state, copy) ?? idle;
}

export const isSounding = ({ state, muted, held }: Shown): boolean =>
  !held && (state === 'speaking' || (state === 'listening' && !muted));

export const canCommit = ({ state, muted, held, pending }: Shown): boolean =>
  pending && !held && !muted && state === 'listening';
