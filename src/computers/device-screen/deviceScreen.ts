import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { t } from '@/i18n/translation';
import { pause } from '@/lib/pause';
import { createStore } from '@/lib/store';
import { createTimers } from '@/lib/timers';
import { askHandoffDone } from '../in-chat/handoffStore';
import type { Picture } from '../live-frame/keptFrames';
import type { LiveFrameStatus } from '../live-frame/liveFrames';
import type { PicturePoint } from '../remote-picture/pictureZoom';
import { failureText } from './controlFailureText';
import type { Size } from './controlQueue';
import { createDeviceControl, type DeviceControl, idleReleaseMs } from './deviceControl';
import { createScreenInput } from './screenInput';
import { deriveScreen, lastingFailure, type PictureAndControl, type ScreenContext } from './screenState';
import type { TouchHint } from './touchHints';

const NOTICE_MS = 5000;
/** If the computer hasn't granted control after this time, the user is told that it is being prepared. */
const SLOW_MS = 700;
const JUST_HANDED_BACK_MS = 8000;
/** If the computer doesn't release control within this time, the assistant is told anyway. */
const MAX_HAND_BACK_MS = 4000;
/** Without input for this long, the user is no longer in control. */
const MAX_IDLE_MS = 120_000;
const OFFLINE_POLL_MS = 5000;

export type DeviceScreenState = PictureAndControl & {
  /** Taken when control began, for the time until the live picture comes. */
  readonly screenshot: Picture | null;
  /** Each new `version` restarts the picture. `resume` asks the computer to share its screen again. */
  readonly retry: { readonly version: number; readonly resume: boolean };
  /** Message about a failure; empty for none. */
  readonly notice: string;
  /** Getting control takes unusually long. */
  readonly isSlow: boolean;
  readonly hint: TouchHint | null;
  /** Counts the held mouse buttons that the computer has released by itself. */
  readonly holdLost: number;
  /** The text field for the remote screen is shown. */
  readonly isTyping: boolean;
  /** Where the user tapped before typing. That point stays visible above the keyboard. */
  readonly focus: PicturePoint | null;
};

const NO_PICTURE = { frameStatus: 'waiting', hadLiveFrame: false } as const;
const INITIAL_STATE: DeviceScreenState = {
  ...NO_PICTURE,
  size: null,
  isRecordingBlocked: false,
  failure: null,
  phase: 'idle',
  hasLease: false,
  hasJustHandedBack: false,
  inControl: false,
  screenshot: null,
  retry: { version: 0, resume: false },
  notice: '',
  isSlow: false,
  hint: null,
  holdLost: 0,
  isTyping: false,
  focus: null,
};
const HIDDEN_CONTEXT: ScreenContext = {
  headless: false,
  isVisible: false,
  isLandscape: false,
  isAiRunning: false,
  asksInChat: false,
  handoff: null,
};

/** What the screen asks of its page. */
export type DeviceScreenPage = {
  /** Resolves to whether the computer is online; undefined or null if unknown. */
  checkConnection(): Promise<boolean | null | undefined>;
  /** Tells the user that touches do nothing until they take control. */
  hintViewOnly(): void;
  hideViewOnlyHint(): void;
  clearField(): void;
  dismissKeyboard(): void;
  /** Opens the chat, which tells the assistant that the user is done. */
  showChat(): void;
};

export type ScreenIds = {
  readonly deviceId: string;
  readonly conversationId: string;
  /** The server's name for a computer that a chat's owner shares, see `sharedComputerApp`. None for the user's own. */
  readonly app?: string;
};

/**
 * State and functions of the screen that shows a linked computer. `screenState.ts` derives what can be shown
 * and done, `stageGestures.ts` recognises touches, `screenInput.ts` turns touches and typing into input, and
 * `deviceControl.ts` sends the input in order.
 */
export function createDeviceScreen(
  { deviceId, conversationId, app }: ScreenIds,
  page: () => DeviceScreenPage,
) {
  const userId = session.getUserId();
  const state = createStore(INITIAL_STATE);
  const timers = createTimers<'notice' | 'slow' | 'justHandedBack' | 'idle' | 'offlinePoll'>();
  let context = HIDDEN_CONTEXT;
  let control: DeviceControl | null = null;
  let lastActivityAt = 0;
  let couldKeyboardStay = false;
  let wasEnabled = false;

  const derivedState = () => deriveScreen(context, state.get());
  const input = createScreenInput({
    state: state.get,
    set,
    derivedState,
    context: () => context,
    page,
    control: () => control,
    noteActivity,
    askForTap: () => showNotice(t('computerScreen.tapFirst')),
  });

  function set(next: Partial<DeviceScreenState>) {
    const current: Record<string, unknown> = state.get();
    if (Object.entries(next).every(([name, value]) => Object.is(current[name], value))) return;
    state.set({ ...state.get(), ...next });
    reconcile();
  }

  function noteActivity() {
    lastActivityAt = Date.now();
  }

  function openControl(): DeviceControl {
    return createDeviceControl({
      key: `${userId}:${deviceId}`,
      async send(body) {
        if (session.getUserId() !== userId) throw new Error('Signed out');
        return api.deviceScreen(deviceId, body, null, app);
      },
      idleMs: () => idleReleaseMs(context.isAiRunning),
      wantsImage: () => state.get().frameStatus !== 'live',
      onPhase(phase) {
        timers.stop('slow');
        if (phase === 'connecting') timers.after('slow', SLOW_MS, () => set({ isSlow: true }));
        set({ phase, isSlow: false });
      },
      onLease(hasLease) {
        if (!hasLease) markJustHandedBack();
        set({ hasLease });
      },
      onFailure: handleFailure,
      onSettled: input.settle,
      onApplied() {
        set({ failure: null });
        input.inputApplied();
      },
      onScreenshot(screenshot) {
        if (state.get().frameStatus !== 'live') set({ screenshot, size: keepIfSameSize(screenshot) });
      },
    });
  }
  /** Resolves once the computer has released control. */
  function closeControl(): Promise<void> | undefined {
    if (control && control.phase() !== 'idle') markJustHandedBack();
    const handedBack = control?.dispose();
    control = null;
    timers.stop('slow');
    set({ hasLease: false, phase: 'idle', isSlow: false });
    return handedBack;
  }

  /** Returns the known object if the size is the same, so that the state doesn't change. */
  const keepIfSameSize = ({ width, height }: Size): Size => {
    const { size } = state.get();
    return size?.width === width && size.height === height ? size : { width, height };
  };

  /**
   * For a few seconds after control is given back, the list of computers still says "in use". This mark tells
   * the user's own control from somebody else's.
   */
  function markJustHandedBack() {
    timers.after('justHandedBack', JUST_HANDED_BACK_MS, () => set({ hasJustHandedBack: false }));
    set({ hasJustHandedBack: true });
  }

  function showNotice(notice: string) {
    timers.after('notice', NOTICE_MS, () => set({ notice: '' }));
    set({ notice });
  }

  function handleFailure(failure: unknown) {
    const code = failure instanceof Object && 'code' in failure ? failure.code : undefined;
    const lasting = lastingFailure(code);
    showNotice(failureText(failure));
    if (lasting) set({ failure: lasting });
    if (code === 'CONTROL_STOPPED') endControl();
  }

  function endWhenIdle() {
    timers.after('idle', Math.max(0, lastActivityAt + MAX_IDLE_MS - Date.now()), () =>
      Date.now() - lastActivityAt >= MAX_IDLE_MS ? endControl() : endWhenIdle(),
    );
  }

  function takeOver() {
    const { canTakeOver } = derivedState();
    if (!canTakeOver || state.get().inControl) return;
    noteActivity();
    page().hideViewOnlyHint();
    set({ inControl: true, notice: '' });
    input.controlBegan();
    control?.warm();
    endWhenIdle();
  }

  /** The computer's lease stays until `closeControl`, so that typed text can still be sent. */
  function endControl() {
    if (!state.get().inControl) return;
    input.controlEnded();
    timers.stop('idle');
    set({ inControl: false });
  }

  function handBack(): Promise<void> | undefined {
    endControl();
    const handedBack = closeControl();
    // Opens a new connection for the next time.
    reconcile();
    return handedBack;
  }

  /** The user has done what the assistant asked for. */
  async function finish() {
    const handedBack = handBack();
    page().showChat();
    // The assistant looks at the screen as soon as it gets the message, so control is released first.
    await Promise.race([handedBack, pause(MAX_HAND_BACK_MS)]);
    if (session.getUserId() === userId) askHandoffDone(conversationId, deviceId);
  }

  const pictureEvents = {
    onFrame: (frame: Size) => set({ size: keepIfSameSize(frame) }),
    onStatusChange(frameStatus: LiveFrameStatus) {
      set({ frameStatus, ...(frameStatus === 'live' && { hadLiveFrame: true }) });
      // One tap shares the screen once, also if the view is mounted again later.
      const { retry } = state.get();
      if (retry.resume) set({ retry: { ...retry, resume: false } });
    },
    onBlockedChange: (isRecordingBlocked: boolean) => set({ isRecordingBlocked }),
  };

  async function retry() {
    const resume = state.get().frameStatus === 'stopped';
    const online = await page()
      .checkConnection()
      .catch(() => undefined);
    if (session.getUserId() !== userId || online === false) return;
    restartPicture(resume);
  }
  function restartPicture(resume = false) {
    const { version } = state.get().retry;
    set({ failure: null, notice: '', hadLiveFrame: false, retry: { version: version + 1, resume } });
  }

  const isOffline = () => context.isVisible && state.get().failure === 'DEVICE_OFFLINE';
  function pollUntilOnline() {
    timers.after('offlinePoll', OFFLINE_POLL_MS, async () => {
      const online = await page()
        .checkConnection()
        .catch(() => undefined);
      if (online && isOffline() && session.getUserId() === userId) restartPicture();
      else reconcile();
    });
  }

  /**
   * Runs after every change of the state: stops what is no longer possible and starts what has become
   * possible.
   */
  function reconcile() {
    const { isVisible, isLandscape } = context;
    const { isUnreachable, isEnabled, state: pictureState, keyboardMayStayOpen } = derivedState();
    const isReachable = isVisible && !isUnreachable && deviceId !== '';
    if (!isReachable || pictureState === 'stopped') endControl();
    if (isReachable) control ??= openControl();
    else if (control) closeControl();

    if (keyboardMayStayOpen !== couldKeyboardStay) {
      couldKeyboardStay = keyboardMayStayOpen;
      const { isTyping, inControl } = state.get();
      if (keyboardMayStayOpen && !isTyping) input.showKeyboard();
      if (!keyboardMayStayOpen && isTyping && !(isLandscape && inControl)) input.closeTyping();
    }
    if (!isOffline()) timers.stop('offlinePoll');
    else if (!timers.isRunning('offlinePoll')) pollUntilOnline();
    if (isEnabled && !wasEnabled) input.sendUnsentText();
    wasEnabled = isEnabled;
  }

  function setContext(next: ScreenContext) {
    const previous = context;
    const isHiding = previous.isVisible && !next.isVisible;
    // This sends typed text, so it comes before the change, which closes the connection.
    if (isHiding) endControl();
    context = next;
    if (isHiding) {
      input.marks.clear();
      const { frameStatus } = state.get();
      // When the user returns, the old picture must not count as live. "stopped" remains, because no new
      // picture comes without a retry.
      set({ ...NO_PICTURE, ...(frameStatus === 'stopped' && { frameStatus }), isTyping: false, focus: null });
      page().dismissKeyboard();
    }
    if (previous.isAiRunning !== next.isAiRunning) control?.rescheduleIdle();
    reconcile();
  }

  return {
    state,
    input,
    pictureEvents,
    setContext,
    takeOver,
    handBack: () => void handBack(),
    finish: () => void finish(),
    retry: () => void retry(),
    dispose() {
      endControl();
      context = HIDDEN_CONTEXT;
      control?.dispose();
      control = null;
      timers.stopAll();
      input.dispose();
    },
  };
}

export type DeviceScreen = ReturnType<typeof createDeviceScreen>;
