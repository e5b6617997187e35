import { replaceEqualDeep } from '@tanstack/react-query';
import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import { sameShape } from '@/computers/live-frame/frameSize';
import type { LiveFrameStatus } from '@/computers/live-frame/liveFrameRun';
import type { ComputerPageAction, ComputerPageStatus } from '@/computers/page-chrome/ActionCapsule';
import type { TextKey } from '@/i18n/translation';
import { memoize } from '@/lib/memoize';

type Size = { readonly width: number; readonly height: number };

/** As large as the browser's pages are asked to be. */
export const PAGE_SIZE: Size = { width: 1280, height: 800 };
export const ASLEEP: BrowserState = { active: false };

/** What holds around the page at this moment. */
export type Surroundings = {
  readonly isVisible: boolean;
  readonly isLandscape: boolean;
  readonly isAiRunning: boolean;
  /** It waits for an answer in its chat. */
  readonly isAsked: boolean;
  /** A card beside the page needs the keyboard. */
  readonly isKeyboardTaken: boolean;
};

export type SessionState = {
  readonly around: Surroundings;
  /** Within a small app: the user always controls it, and there is little around it. */
  readonly isCompact: boolean;
  /** What the browser has said of itself. */
  readonly page: BrowserState;
  readonly answers: 'none yet' | 'come' | 'fail';
  /** The picture begins anew with each. */
  readonly retries: number;
  readonly frameStatus: LiveFrameStatus;
  readonly hadLiveFrame: boolean;
  /** Of the newest picture. */
  readonly size: Size | null;
  /** A new picture has come since the last break. */
  readonly isFrameShown: boolean;
  readonly isTakenOver: boolean;
  /** The request of the assistant that was answered by handing back. */
  readonly endedHandoff: string | null;
  /** The user has read what the assistant asks for. */
  readonly isNoteAway: boolean;
  readonly isCompleting: boolean;
  /** Something that the user did has not reached the page, or the assistant. */
  readonly hasFailed: boolean;
  /** Letters were typed after something was lost: they wait for a touch. */
  readonly isTouchAsked: boolean;
  /** What the field for a new address begins with; null while it is closed. */
  readonly address: string | null;
  /** The keyboard was asked for, where it doesn't stand all the time. */
  readonly isTyping: boolean;
};

/** The page with what is new of it. Gives the same record when nothing is. */
export function withNews(page: BrowserState, news: BrowserState): BrowserState {
  // The number grows with every answer, and the others tell of one input.
  const { seq: _, accepted: __, error: ___, ...told } = news;
  const known = Object.entries(told).filter(([name, value]) => value !== undefined && name !== 'jpeg');
  return replaceEqualDeep(page, { ...page, ...Object.fromEntries(known) });
}

const pageSizeOf = ({ width, height }: BrowserState): Size | null =>
  width && height ? { width, height } : null;

const TROUBLE: readonly LiveFrameStatus[] = ['disconnected', 'reconnecting'];

/** All that follows from what is known. */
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
  /** Upright there is room for the phone's keyboard all the time. */
  const keyboardMayStand =
    !isCompact &&
    isActive &&
    around.isVisible &&
    !around.isLandscape &&
    !around.isKeyboardTaken &&
    address === null;
  return {
    isAsleep: answers === 'come' && !isActive,
    isLive,
    /** The picture is old, or the browser doesn't answer. */
    isTroubled:
      answers === 'fail' ||
      TROUBLE.includes(frameStatus) ||
      (hadLiveFrame && size !== null && frameStatus !== 'live'),
    /** There is a live page to work on. */
    canSend,
    needsUser,
    inControl,
    /** What the user sees is the page that touches would reach. */
    isFit,
    mayTouch: isFit && inControl,
    mayType: isShown && inControl,
    showsNote: needsUser && page.handoff_requested === true && !state.isNoteAway,
    keyboardMayStand,
    /** There is a field for letters that go to the page. */
    hasField: keyboardMayStand || (state.isTyping && address === null),
  };
});
export type PageReading = ReturnType<typeof readPage>;

/** Whether there may be a live picture to ask for. */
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

/** What the user can do about control; null for nothing. */
export function pageAction(state: SessionState): ComputerPageAction['kind'] | null {
  const { canSend, needsUser } = readPage(state);
  if (state.isTakenOver) return 'handBack';
  if (!canSend) return null;
  return needsUser ? 'handBack' : 'takeOver';
}
