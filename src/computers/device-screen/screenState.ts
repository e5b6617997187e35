import type { LocalDevice } from '@/api/endpoints/devices/computers';
import type { TextKey } from '@/i18n/translation';
import type { LocalHandoff } from '../in-chat/handoffStore';
import type { LiveFrameStatus } from '../live-frame/liveFrames';
import type { ComputerPageAction, ComputerPageStatus } from '../page-chrome/ActionCapsule';
import type { Size } from './controlQueue';
import type { ControlPhase } from './deviceControl';

export type KnownComputer = {
  readonly online?: boolean | null;
  /** Whether the computer can be controlled, and whether a mouse button can be held down. Undefined if unknown. */
  readonly availability?: LocalDevice['control'];
  readonly platform?: string | null;
  readonly headless: boolean;
};

export type ScreenContext = KnownComputer & {
  readonly isVisible: boolean;
  readonly isLandscape: boolean;
  readonly isAiRunning: boolean;
  /** The chat waits for the user's answer or approval. */
  readonly asksInChat: boolean;
  readonly handoff: LocalHandoff | null;
};

/** Refusals that describe the computer's state, and so remain until an input works again. */
const LASTING_FAILURES = [
  'PERMISSION',
  'CONTROL_UPDATE_REQUIRED',
  'CONTROL_RECOVERY_REQUIRED',
  'DEVICE_OFFLINE',
] as const;
type LastingFailure = (typeof LASTING_FAILURES)[number];
export const lastingFailure = (code: unknown) => LASTING_FAILURES.find((known) => known === code) ?? null;

export type PictureAndControl = {
  /** Size of the last picture. */
  readonly size: Size | null;
  readonly frameStatus: LiveFrameStatus;
  /** There has been a live picture since the last retry. */
  readonly hadLiveFrame: boolean;
  /** The computer's operating system doesn't allow recording the screen. */
  readonly isRecordingBlocked: boolean;
  readonly failure: LastingFailure | null;
  readonly phase: ControlPhase;
  /** The computer has granted control to this device. */
  readonly hasLease: boolean;
  readonly hasJustHandedBack: boolean;
  /** The user has taken over and not yet handed back. */
  readonly inControl: boolean;
};

type ConnectedComputerState =
  | 'offline'
  | 'disabled'
  | 'permission'
  | 'update-required'
  | 'recovery-required'
  | 'stopped'
  | 'reconnecting'
  | 'loading'
  | 'live'
  | 'in-use';

type StateInput = Pick<KnownComputer, 'online' | 'availability'> &
  Pick<PictureAndControl, 'frameStatus' | 'hadLiveFrame' | 'failure'> & {
    hasFrame: boolean;
    controlling: boolean;
  };

export function connectedComputerState(input: StateInput): ConnectedComputerState {
  const { online, availability, frameStatus, hadLiveFrame, failure, hasFrame, controlling } = input;
  const state = availability?.state;
  if (online === false || state === 'offline' || failure === 'DEVICE_OFFLINE') return 'offline';
  if (state === 'disabled') return 'disabled';
  if (failure === 'PERMISSION') return 'permission';
  if (state === 'update_required' || failure === 'CONTROL_UPDATE_REQUIRED') return 'update-required';
  if (state === 'recovery_required' || failure === 'CONTROL_RECOVERY_REQUIRED') return 'recovery-required';
  if (frameStatus === 'stopped') return 'stopped';
  if (frameStatus !== 'live' && (hadLiveFrame || frameStatus === 'disconnected')) return 'reconnecting';
  if (!hasFrame || frameStatus !== 'live') return 'loading';
  return controlling || state !== 'in_use' ? 'live' : 'in-use';
}

/** States of `availability` in which the computer can't be controlled. */
const UNREACHABLE = ['offline', 'disabled', 'update_required', 'recovery_required'];

/** What can be shown and done now. */
export function deriveScreen(context: ScreenContext, screen: PictureAndControl) {
  const { online, availability, headless, isVisible, isLandscape } = context;
  const { size, phase, hasLease, hasJustHandedBack, hadLiveFrame, inControl } = screen;
  // An "in use" reported by the server then means this user.
  const controlling = hasLease || phase !== 'idle' || hasJustHandedBack;
  const state = connectedComputerState({ ...context, ...screen, hasFrame: size !== null, controlling });

  const isServer = headless && online !== false;
  const isUnreachable = online === false || isServer || UNREACHABLE.includes(availability?.state ?? '');
  const isShowing = state === 'live' || state === 'in-use';
  const canTakeOver = isVisible && isShowing && size !== null;
  const mayComeBack = (state === 'loading' || state === 'reconnecting') && (online === true || hadLiveFrame);
  return {
    state,
    isServer,
    isUnreachable,
    isShowing,
    canTakeOver,
    isEnabled: canTakeOver && inControl,
    /** In portrait, the phone's keyboard may stay open all the time. */
    keyboardMayStayOpen: isVisible && !isLandscape && !isUnreachable && (isShowing || mayComeBack),
  };
}
export type DerivedScreen = ReturnType<typeof deriveScreen>;

export const isMac = ({ platform }: Pick<KnownComputer, 'platform'>) =>
  platform === 'macos' || platform === 'darwin';

type Status = Pick<ComputerPageStatus, 'tone'> & { label: TextKey };

export function screenStatus(context: ScreenContext, screen: PictureAndControl): Status {
  const { state, isServer, isShowing } = deriveScreen(context, screen);
  const needsUser: Status = { tone: 'attention', label: 'computer.statusNeedYou' };
  const aiWorking: Status = { tone: 'working', label: 'computer.statusAiWorking' };
  const isOnline: Status = { tone: 'live', label: 'computer.statusOnline' };
  const onlineStatus = context.isAiRunning ? aiWorking : isOnline;
  if (isServer) return context.asksInChat ? needsUser : onlineStatus;
  if (state === 'offline') return { tone: 'idle', label: 'computer.statusOffline' };
  if (screen.isRecordingBlocked && state !== 'disabled' && state !== 'permission') return needsUser;
  if (state === 'loading') return { tone: 'idle', label: 'computer.statusConnecting' };
  if (state === 'reconnecting') return { tone: 'idle', label: 'computer.statusReconnecting' };
  if (state === 'stopped') return { tone: 'idle', label: 'liveFrame.stopped' };
  if (!isShowing || context.handoff || context.asksInChat) return needsUser;
  if (screen.inControl) return { tone: 'live', label: 'computerScreen.controlling' };
  return onlineStatus;
}

export function screenAction(
  context: ScreenContext,
  screen: PictureAndControl,
): ComputerPageAction['kind'] | null {
  const { isShowing } = deriveScreen(context, screen);
  if (!screen.inControl) return isShowing ? 'takeOver' : null;
  return isShowing && context.handoff ? 'done' : 'handBack';
}

type ScreenPanel = {
  readonly icon: 'away' | 'desktop' | 'spinner';
  readonly title?: TextKey;
  readonly body?: TextKey;
};

const PANELS: Readonly<Record<ConnectedComputerState, ScreenPanel | null>> = {
  offline: { icon: 'away', title: 'computerScreen.offline' },
  disabled: { icon: 'desktop', title: 'computerScreen.accessDisabled' },
  permission: { icon: 'desktop', title: 'computerScreen.permissionRequired' },
  'update-required': { icon: 'desktop', title: 'computerScreen.controlUpdateRequired' },
  'recovery-required': { icon: 'desktop', title: 'computerScreen.recoveryRequired' },
  stopped: { icon: 'desktop', title: 'liveFrame.stopped' },
  reconnecting: { icon: 'spinner', body: 'computer.statusReconnecting' },
  loading: { icon: 'spinner', body: 'computer.statusConnecting' },
  live: null,
  'in-use': null,
};
const RECORDING_BLOCKED: ScreenPanel = { icon: 'desktop', body: 'liveFrame.screenPermission' };

export const screenPanel = (
  state: ConnectedComputerState,
  isRecordingBlocked: boolean,
): ScreenPanel | null =>
  isRecordingBlocked && !['offline', 'disabled', 'permission'].includes(state)
    ? RECORDING_BLOCKED
    : PANELS[state];

/**
 * Null for no button. Members of a chat can't ask the owner's computer to share its screen again, so they get none
 * for that.
 */
export function retryLabel(state: ConnectedComputerState, isShared: boolean): TextKey | null {
  if (state === 'loading' || (state === 'stopped' && isShared)) return null;
  return state === 'stopped' ? 'liveFrame.viewAgain' : 'common.retry';
}
