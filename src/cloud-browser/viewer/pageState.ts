import { replaceEqualDeep } from '@tanstack/react-query';
import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import { sameShape } from '@/computers/live-frame/frameSize';
import type { LiveFrameStatus } from '@/computers/live-frame/liveFrameRun';
import type { ComputerPageAction, ComputerPageStatus } from '@/computers/page-chrome/ActionCapsule';
import type { TextKey } from '@/i18n/translation';
import { memoize } from '@/lib/memoize';

type Size = { readonly width: number; readonly height: number };

export const PAGE_SIZE: Size = { width: 1280, height: 800 };
export const ASLEEP: BrowserState = { active: false };

/** What the session needs to know of its screen and chat. */
export type Surroundings = {
  readonly isVisible: boolean;
  readonly isLandscape: boolean;
  readonly isAiRunning: boolean;
  /** The chat waits for the user's answer or approval. */
  readonly isAsked: boolean;
  /** A form next to the page needs the keyboard. */
  readonly isKeyboardTaken: boolean;
};

export type SessionState = {
  readonly around: Surroundings;
  /** Inside a small app, where the user is always in control. */
  readonly isCompact: boolean;
  /** The state that the cloud browser reported last. */
  readonly page: BrowserState;
  readonly answers: 'none yet' | 'come' | 'fail';
  /** Each increase restarts the live picture. */
  readonly retries: number;
  readonly frameStatus: LiveFrameStatus;
  readonly hadLiveFrame: boolean;
  /** Size of the newest picture. */
  readonly size: Size | null;
  /** A picture has arrived since the last interruption. */
  readonly isFrameShown: boolean;
  readonly isTakenOver: boolean;
  /** Id of the assistant's request that the user has ended by handing back. */
  readonly endedHandoff: string | null;
  /** The user has closed the note with the assistant's request. */
  readonly isNoteAway: boolean;
  readonly isCompleting: boolean;
  /** An input or a change of control has failed. */
  readonly hasFailed: boolean;
  /** The user typed after something was lost, and must tap first. */
  readonly isTouchAsked: boolean;
  /** Initial text of the address field; null while it is closed. */
  readonly address: string | null;
  /** The keyboard is open, or should be. */
  readonly isTyping: boolean;
};

/** Merges news into the page's state. Returns the same object if nothing has changed. */
export function withNews(page: BrowserState, news: BrowserState): BrowserState {
  // `seq` grows with every answer, and `accepted` and `error` concern a single input.
  const { seq: _, accepted: __, error: ___, ...values } = news;
  const known = Object.entries(values).filter(([name, value]) => value !== undefined && name !== 'jpeg');
  return replaceEqualDeep(page, { ...page, ...Object.fromEntries(known) });
}

const pageSizeOf = ({ width, height }: BrowserState): Size | null =>
  width && height ? { width, height } : null;

const TROUBLE: readonly LiveFrameStatus[] = ['disconnected', 'reconnecting'];

/** Derives what can be shown and done from the known state. */
export const readPage = memoize((state: SessionState) => {
  const { around, isCompact, page, answers, frameStatus, hadLiveFrame, size, endedHandoff, address } = state;
  const isActive = page.active === true;
  const isLive = around.isVisible && frameStatus === 'live' && size !== null;
  const canSend = isLive && answers === 'come' && isActive;

  const isAsked = page.handoff_requested === true || page.handoff_pending === true;
  const needsUser = isAsked && (isCompact || (page.handoff_id ?? '') !== endedHandoff);
  const inControl = isCompact || state.isTakenOver || needsUser;

  const pageSize = pageSizeOf(page);
  const isShown = canSend && state.isFrameShown;
  const isFit = isShown && pageSize !== null && sameShape(size, pageSize);
  /** In portrait, the phone's keyboard may stay open all the time. */
  const keyboardMayStayOpen =
    !isCompact &&
    isActive &&
    around.isVisible &&
    !around.isLandscape &&
    !around.isKeyboardTaken &&
    address === null;
  return {
    isAsleep: answers === 'come' && !isActive,
    isLive,
    /** The picture is outdated, or the browser doesn't answer. */
    isTroubled:
      answers === 'fail' ||
      TROUBLE.includes(frameStatus) ||
      (hadLiveFrame && size !== null && frameStatus !== 'live'),
    /** There is a live page that can be controlled. */
    canSend,
    needsUser,
    inControl,
    /** The picture matches the page, so a tap lands where the user sees it. */
    isFit,
    mayTouch: isFit && inControl,
    mayType: isShown && inControl,
    showsNote: needsUser && page.handoff_requested === true && !state.isNoteAway,
    keyboardMayStayOpen,
    /** The hidden text field is mounted. */
    hasField: keyboardMayStayOpen || (state.isTyping && address === null),
  };
});
export type PageReading = ReturnType<typeof readPage>;

export function wantsPicture(state: SessionState): boolean {
  const { around, page, answers, hadLiveFrame } = state;
  const mayBeThere = answers !== 'fail' || page.active === true || hadLiveFrame;
  return around.isVisible && !readPage(state).isAsleep && mayBeThere;
}

type Status = Pick<ComputerPageStatus, 'tone'> & { label: TextKey };

export function pageStatus(state: SessionState): Status {
  const { canSend, isAsleep, isLive, isTroubled, needsUser } = readPage(state);
  if (isAsleep) return { tone: 'idle', label: 'computer.statusAsleep' };
  if (!canSend && !isLive) {
    return { tone: 'idle', label: isTroubled ? 'computer.statusReconnecting' : 'computer.statusConnecting' };
  }
  if (needsUser || state.around.isAsked) return { tone: 'attention', label: 'computer.statusNeedYou' };
  if (state.isTakenOver) return { tone: 'live', label: 'browser.userControl' };
  return state.around.isAiRunning
    ? { tone: 'working', label: 'computer.statusAiWorking' }
    : { tone: 'live', label: 'computer.statusOnline' };
}

/** What the header's button does; null for no button. */
export function pageAction(state: SessionState): ComputerPageAction['kind'] | null {
  const { canSend, needsUser } = readPage(state);
  if (state.isTakenOver) return 'handBack';
  if (!canSend) return null;
  return needsUser ? 'handBack' : 'takeOver';
}
