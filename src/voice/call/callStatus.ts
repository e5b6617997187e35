import type { VoiceCallSession } from './session/sharedCall';
import type { VoiceCopy } from './voiceCopy';

const DOT = ' · ';

type CallView = Pick<VoiceCallSession, 'state' | 'muted' | 'held' | 'screen' | 'pending'>;

function busyText(state: CallView['state'], copy: VoiceCopy): string | null {
  if (state === 'thinking') return copy.thinking;
  if (state === 'searching') return copy.searching;
  return state === 'working' ? copy.working : null;
}

const speakingText = (copy: VoiceCopy) => [copy.speaking, copy.tapToInterrupt].join(DOT);

export function toolbarStatus({ state, muted, held, screen }: CallView, copy: VoiceCopy): string {
  if (held) return copy.held;
  if (state === 'connecting') return copy.connecting;
  if (state === 'speaking') return speakingText(copy);
  const idle = screen === 'on' ? copy.sharing : copy.listening;
  return busyText(state, copy) ?? (muted ? copy.muted : idle);
}

/** For other chats, where a tap opens the call instead of interrupting the assistant. */
export const elsewhereStatus = (call: CallView, copy: VoiceCopy): string =>
  call.state === 'speaking' && !call.held ? copy.speaking : toolbarStatus({ ...call, screen: 'off' }, copy);

/** For the full screen. */
export function fullStatus({ state, muted, held, screen, pending }: CallView, copy: VoiceCopy): string {
  if (held) return copy.held;
  if (state === 'connecting') return copy.connecting;
  if (state === 'speaking') return speakingText(copy);
  if (muted) return copy.muted;
  const idle = screen === 'on' ? copy.sharing : pending ? copy.hearing : copy.ready;
  return busyText(state, copy) ?? idle;
}

/** Somebody is speaking or may speak, so that the bars show the loudness. */
export const isSounding = ({ state, muted, held }: CallView): boolean =>
  !held && (state === 'speaking' || (state === 'listening' && !muted));

/** Whether the user has begun to speak, and can end the turn with "Done". */
export const canCommit = ({ state, muted, held, pending }: CallView): boolean =>
  pending && !held && !muted && state === 'listening';
