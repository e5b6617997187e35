import { derivePage, type SessionState } from './pageState';

/** With "picture", the last picture is still shown while no new one arrives. */
type PageNote =
  | 'asleep'
  | 'connecting'
  | 'reconnecting'
  | 'waiting for picture'
  | 'reconnecting picture'
  | 'failed'
  /** Typed text was refused, and the user must tap a field. */
  | 'tap first'
  /** The user has touched the page without being in control. */
  | 'view only'
  /** The assistant asks the user to do something. */
  | 'needs user';

export function pageNote(state: SessionState, isViewOnlyHinted: boolean): PageNote | null {
  const { canSend, isAsleep, isLive, isDisconnected, inControl, showsHandoffNote } = derivePage(state);
  if (!canSend) {
    if (isAsleep) return 'asleep';
    if (isLive) return null;
    if (state.size) return isDisconnected ? 'reconnecting picture' : 'waiting for picture';
    return isDisconnected ? 'reconnecting' : 'connecting';
  }
  if (state.hasFailed) return state.mustTapFirst ? 'tap first' : 'failed';
  if (isViewOnlyHinted && !inControl) return 'view only';
  return showsHandoffNote && !state.isForMiniApp ? 'needs user' : null;
}
