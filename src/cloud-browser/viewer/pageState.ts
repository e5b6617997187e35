import { replaceEqualDeep } from '@tanstack/react-query';
import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import { sameShape } from '@/computers/live-frame/frameSize';
import type { LiveFrameStatus } from '@/computers/live-frame/liveFrames';
import type { ComputerPageAction, ComputerPageStatus } from '@/computers/page-chrome/ActionCapsule';
import type { TextKey } from '@/i18n/translation';
import { memoize } from '@/lib/memoize';

type Size = { readonly width: number; readonly height: number };

export const PAGE_SIZE: Size = { width: 1280, height: 800 };
export const ASLEEP: BrowserState = { active: false };

export type PageContext = {
  readonly isVisible: boolean;
  readonly isLandscape: boolean;
  readonly isAiRunning: boolean;
  /** The chat waits for the user's answer or approval. */
  readonly asksInChat: boolean;
  /** Another form on the page needs the keyboard. */
  readonly isKeyboardTaken: boolean;
};

export type SessionState = {
  readonly context: PageContext;
  /** The browser belongs to a mini app, where the user is always in control. */
  readonly isForMiniApp: boolean;
  readonly page: BrowserState;
  /** Whether the server answers when asked for the state of the page. */
  readonly polling: 'waiting' | 'working' | 'failing';
  /** A counter. Each increase restarts the live picture. */
  readonly retries: number;
  readonly frameStatus: LiveFrameStatus;
  readonly hadLiveFrame: boolean;
  /** Size of the picture. */
  readonly size: Size | null;
  /** The user sees a live picture. */
  readonly isFrameShown: boolean;
  /** The user has taken control and not yet given it back. */
  readonly isTakenOver: boolean;
  /** Id of the assistant's request that ended when the user handed back control. */
  readonly endedHandoff: string | null;
  /** The user has closed the note that says what the assistant asks for. */
  readonly isHandoffNoteClosed: boolean;
  /** The server is being told that the user has done what the assistant asked for. */
  readonly isCompleting: boolean;
  readonly hasFailed: boolean;
  /** The user typed after input was lost, and must tap a field first. */
  readonly mustTapFirst: boolean;
  /** With what the address field begins; null while it is closed. */
  readonly address: string | null;
  readonly isTyping: boolean;
};

/** They concern a single answer or input, not the state of the page. */
const ANSWER_FIELDS: ReadonlySet<string> = new Set(['seq', 'accepted', 'error', 'jpeg']);

export function mergePageState(page: BrowserState, changes: BrowserState): BrowserState {
  const known = Object.entries(changes).filter(
    ([name, value]) => value !== undefined && !ANSWER_FIELDS.has(name),
  );
  return replaceEqualDeep(page, { ...page, ...Object.fromEntries(known) });
}

const pageSizeOf = ({ width, height }: BrowserState): Size | null =>
  width && height ? { width, height } : null;

const DISCONNECTED: readonly LiveFrameStatus[] = ['disconnected', 'reconnecting'];

/** What can be shown and done now. */
export const derivePage = memoize((state: SessionState) => {
  const { context, isForMiniApp, page, polling, frameStatus, hadLiveFrame, size, endedHandoff, address } =
    state;
  const isActive = page.active === true;
  const isLive = context.isVisible && frameStatus === 'live' && size !== null;
  const canSend = isLive && polling === 'working' && isActive;

  const isHandoffOpen = page.handoff_requested === true || page.handoff_pending === true;
  const needsUser = isHandoffOpen && (isForMiniApp || (page.handoff_id ?? '') !== endedHandoff);
  const inControl = isForMiniApp || state.isTakenOver || needsUser;

  const pageSize = pageSizeOf(page);
  const isShown = canSend && state.isFrameShown;
  const isFit = isShown && pageSize !== null && sameShape(size, pageSize);
  /** In portrait, the phone's keyboard may stay open all the time. */
  const keyboardMayStayOpen =
    !isForMiniApp &&
    isActive &&
    context.isVisible &&
    !context.isLandscape &&
    !context.isKeyboardTaken &&
    address === null;
  return {
    isAsleep: polling === 'working' && !isActive,
    isLive,
    isDisconnected:
      polling === 'failing' ||
      DISCONNECTED.includes(frameStatus) ||
      (hadLiveFrame && size !== null && frameStatus !== 'live'),
    canSend,
    needsUser,
    inControl,
    /** The picture matches the page, so a tap lands where the user sees it. */
    isFit,
    mayTouch: isFit && inControl,
    mayType: isShown && inControl,
    showsHandoffNote: needsUser && page.handoff_requested === true && !state.isHandoffNoteClosed,
    keyboardMayStayOpen,
    hasTypingField: keyboardMayStayOpen || (state.isTyping && address === null),
  };
});
export type DerivedPage = ReturnType<typeof derivePage>;

export function wantsPicture(state: SessionState): boolean {
  const { context, page, polling, hadLiveFrame } = state;
  const mayBeThere = polling !== 'failing' || page.active === true || hadLiveFrame;
  return context.isVisible && !derivePage(state).isAsleep && mayBeThere;
}

type Status = Pick<ComputerPageStatus, 'tone'> & { label: TextKey };

export function pageStatus(state: SessionState): Status {
  const { canSend, isAsleep, isLive, isDisconnected, needsUser } = derivePage(state);
  if (isAsleep) return { tone: 'idle', label: 'computer.statusAsleep' };
  if (!canSend && !isLive) {
    return {
      tone: 'idle',
      label: isDisconnected ? 'computer.statusReconnecting' : 'computer.statusConnecting',
    };
  }
  if (needsUser || state.context.asksInChat) return { tone: 'attention', label: 'computer.statusNeedYou' };
  if (state.isTakenOver) return { tone: 'live', label: 'browser.userControl' };
  return state.context.isAiRunning
    ? { tone: 'working', label: 'computer.statusAiWorking' }
    : { tone: 'live', label: 'computer.statusOnline' };
}

export function pageAction(state: SessionState): ComputerPageAction['kind'] | null {
  const { canSend, needsUser } = derivePage(state);
  if (state.isTakenOver) return 'handBack';
  if (!canSend) return null;
  return needsUser ? 'handBack' : 'takeOver';
}
