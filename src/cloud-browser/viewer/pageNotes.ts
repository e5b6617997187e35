import { readPage, type SessionState } from './pageState';

type PageNote =
  | 'asleep'
  /** No picture was shown yet, and none arrives. */
  | 'lost'
  | 'connecting'
  /** The last picture is still shown, but no new one arrives. */
  | 'picture lost'
  | 'picture waits'
  | 'failed'
  | 'touch first'
  | 'only watching'
  | 'asked';

export function pageNote(state: SessionState, isViewOnlyHinted: boolean): PageNote | null {
  const { canSend, isAsleep, isLive, isTroubled, inControl, showsNote } = readPage(state);
  if (!canSend) {
    if (isAsleep) return 'asleep';
    if (isLive) return null;
    if (state.size) return isTroubled ? 'picture lost' : 'picture waits';
    return isTroubled ? 'lost' : 'connecting';
  }
  if (state.hasFailed) return state.isTouchAsked ? 'touch first' : 'failed';
  if (isViewOnlyHinted && !inControl) return 'only watching';
  return showsNote && !state.isCompact ? 'asked' : null;
}
