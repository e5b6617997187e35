import type { VoiceCallSession } from './session/sharedCall';
import type { VoiceCopy } from './voiceCopy';

const DOT = ' · ';

type Shown = Pick<VoiceCallSession, 'state' | 'muted' | 'held' | 'screen' | 'pending'>;

/** What the assistant does for the user just now; null while it listens. */
function work(state: Shown['state'], copy: VoiceCopy): string | null {
  if (state === 'thinking') return copy.thinking;
  if (state === 'searching') return copy.searching;
  return state === 'working' ? copy.working : null;
}

const speech = (copy: VoiceCopy) => [copy.speaking, copy.tapToInterrupt].join(DOT);

/** Beside the buttons of the composer. */
export function toolbarStatus({ state, muted, held, screen }: Shown, copy: VoiceCopy): string {
  if (held) return copy.held;
  if (state === 'connecting') return copy.connecting;
  if (state === 'speaking') return speech(copy);
  const idle = screen === 'on' ? copy.sharing : copy.listening;
  return work(state, copy) ?? (muted ? copy.muted : idle);
}

/** In another chat, where nothing interrupts the assistant. */
export const elsewhereStatus = (call: Shown, copy: VoiceCopy): string =>
  call.state === 'speaking' && !call.held ? copy.speaking : toolbarStatus({ ...call, screen: 'off' }, copy);

/** On the whole screen the user must see first that they can't be heard. */
export function fullStatus({ state, muted, held, screen, pending }: Shown, copy: VoiceCopy): string {
  if (held) return copy.held;
  if (state === 'connecting') return copy.connecting;
  if (state === 'speaking') return speech(copy);
  if (muted) return copy.muted;
  const idle = screen === 'on' ? copy.sharing : pending ? copy.hearing : copy.ready;
  return work(state, copy) ?? idle;
}

/** Somebody is to be heard: the bars and dots follow them. */
export const isSounding = ({ state, muted, held }: Shown): boolean =>
  !held && (state === 'speaking' || (state === 'listening' && !muted));

/** The user may say that they are done. */
export const canCommit = ({ state, muted, held, pending }: Shown): boolean =>
  pending && !held && !muted && state === 'listening';
