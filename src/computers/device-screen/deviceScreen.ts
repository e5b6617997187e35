import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { t } from '@/i18n/translation';
import { pause } from '@/lib/pause';
import { createStore } from '@/lib/store';
import { createTimers } from '@/lib/timers';
import { askHandoffDone } from '../in-chat/handoffStore';
import type { Picture } from '../live-frame/keptFrames';
import type { LiveFrameStatus } from '../live-frame/liveFrameRun';
import type { PicturePoint } from '../remote-picture/pictureZoom';
import { failureText } from './controlFailureText';
import type { Size } from './controlQueue';
import { type ControlPhase, createDeviceControl, type DeviceControl, idleReleaseMs } from './deviceControl';
import { createScreenInput } from './screenInput';
import { lastingFailure, readScreen, type ScreenContext, type Watched } from './screenState';
import type { TouchHint } from './touchHints';

const NOTICE_MS = 5000;
const SLOW_MS = 700;
const JUST_LEFT_MS = 8000;
/** If the computer doesn't release control within this time, the assistant is told anyway. */
const HAND_BACK_MS = 4000;
/** Without input for this long, the user loses control. */
const IDLE_MS = 120_000;
const OFFLINE_POLL_MS = 5000;

export type DeviceScreenState = Watched & {
  readonly screenshot: Picture | null;
  readonly retry: { readonly version: number; readonly resume: boolean };
  readonly notice: string;
  readonly isSlow: boolean;
  readonly hint: TouchHint | null;
  /** Counts the held mouse buttons that the computer has released by itself. */
  readonly holdLost: number;
  readonly isTyping: boolean;
  readonly focus: PicturePoint | null;
};

const UNSEEN = { frameStatus: 'waiting', hadLiveFrame: false } as const;
const START: DeviceScreenState = {
  ...UNSEEN,
  size: null,
  isUnrecorded: false,
  failure: null,
  phase: 'idle',
  hasLease: false,
  hasJustLeft: false,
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
const UNKNOWN: ScreenContext = {
  headless: false,
  isVisible: false,
  isLandscape: false,
  isAiRunning: false,
  isAsked: false,
  handoff: null,
};

export type DeviceScreenPage = {
  checkConnection(): Promise<boolean | null | undefined>;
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
  readonly app: string;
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
  const state = createStore(START);
  const timers = createTimers<'notice' | 'slow' | 'left' | 'idle' | 'back'>();
  let context = UNKNOWN;
  let control: DeviceControl | null = null;
  let activeAt = 0;
  let couldType = false;
  let wasEnabled = false;

  const read = () => readScreen(context, state.get());
  const input = createScreenInput({
    state: state.get,
    set,
    read,
    context: () => context,
    page,
    control: () => control,
    noteActivity,
    askForTap: () => showNotice(t('computerScreen.tapFirst')),
  });

  function set(next: Partial<DeviceScreenState>) {
    const known: Record<string, unknown> = state.get();
    if (Object.entries(next).every(([name, value]) => Object.is(known[name], value))) return;
    state.set({ ...state.get(), ...next });
    reconcile();
  }

  function noteActivity() {
    activeAt = Date.now();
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
        if (!hasLease) markJustLeft();
        set({ hasLease });
      },
      onFailure: takeFailure,
      onSettled: input.settle,
      onApplied() {
        set({ failure: null });
        input.applied();
      },
      onScreenshot(screenshot) {
        if (state.get().frameStatus !== 'live') set({ screenshot, size: sameOrNew(screenshot) });
      },
    });
  }
  function closeControl(): Promise<void> | undefined {
    if (control && control.phase() !== 'idle') markJustLeft();
    const givenBack = control?.dispose();
    control = null;
    timers.stop('slow');
    set({ hasLease: false, phase: 'idle' satisfies ControlPhase, isSlow: false });
    return givenBack;
  }

  const sameOrNew = ({ width, height }: Size): Size => {
    const { size } = state.get();
    return size?.width === width && size.height === height ? size : { width, height };
  };

  /**
   * For a few seconds after control is given back, the list of computers still says "in use". This mark tells
   * the user's own control from somebody else's.
   */
  function markJustLeft() {
    timers.after('left', JUST_LEFT_MS, () => set({ hasJustLeft: false }));
    set({ hasJustLeft: true });
  }

  function showNotice(notice: string) {
    timers.after('notice', NOTICE_MS, () => set({ notice: '' }));
    set({ notice });
  }

  function takeFailure(failure: unknown) {
    const code = failure instanceof Object && 'code' in failure ? failure.code : undefined;
    const failed = lastingFailure(code);
    showNotice(failureText(failure));
    if (failed) set({ failure: failed });
    if (code === 'CONTROL_STOPPED') endControl();
  }

  function endWhenIdle() {
    timers.after('idle', Math.max(0, activeAt + IDLE_MS - Date.now()), () =>
      Date.now() - activeAt >= IDLE_MS ? endControl() : endWhenIdle(),
    );
  }

  function takeOver() {
    const { canTakeOver } = read();
    if (!canTakeOver || state.get().inControl) return;
    noteActivity();
    page().hideViewOnlyHint();
    set({ inControl: true, notice: '' });
    input.begin();
    control?.warm();
    endWhenIdle();
  }

  function endControl() {
    if (!state.get().inControl) return;
    input.end();
    timers.stop('idle');
    set({ inControl: false });
  }

  function handBack(): Promise<void> | undefined {
    endControl();
    const givenBack = closeControl();
    reconcile();
    return givenBack;
  }

  async function finish() {
    const givenBack = handBack();
    page().showChat();
    // The assistant looks at the screen as soon as it gets the message, so control is released first.
    await Promise.race([givenBack, pause(HAND_BACK_MS)]);
    if (session.getUserId() === userId) askHandoffDone(conversationId, deviceId);
  }

  const pictureEvents = {
    onFrame: (frame: Size) => set({ size: sameOrNew(frame) }),
    onStatusChange(frameStatus: LiveFrameStatus) {
      set({ frameStatus, ...(frameStatus === 'live' && { hadLiveFrame: true }) });
      // One tap shares the screen once, also if the view is mounted again later.
      const { retry } = state.get();
      if (retry.resume) set({ retry: { ...retry, resume: false } });
    },
    onBlockedChange: (isUnrecorded: boolean) => set({ isUnrecorded }),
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

  const isAway = () => context.isVisible && state.get().failure === 'DEVICE_OFFLINE';
  function pollUntilOnline() {
    timers.after('back', OFFLINE_POLL_MS, async () => {
      const online = await page()
        .checkConnection()
        .catch(() => undefined);
      if (online && isAway() && session.getUserId() === userId) restartPicture();
      else reconcile();
    });
  }

  /**
   * Runs after every change of the state: stops what is no longer possible and starts what has become
   * possible.
   */
  function reconcile() {
    const { isVisible, isLandscape } = context;
    const { isUnreachable, isEnabled, state: now, keyboardMayStayOpen } = read();
    const isReachable = isVisible && !isUnreachable && deviceId !== '';
    if (!isReachable || now === 'stopped') endControl();
    if (isReachable) control ??= openControl();
    else if (control) closeControl();

    if (keyboardMayStayOpen !== couldType) {
      couldType = keyboardMayStayOpen;
      const { isTyping, inControl } = state.get();
      if (keyboardMayStayOpen && !isTyping) input.openKeyboard();
      if (!keyboardMayStayOpen && isTyping && !(isLandscape && inControl)) input.closeTyping();
    }
    if (!isAway()) timers.stop('back');
    else if (!timers.isRunning('back')) pollUntilOnline();
    if (isEnabled && !wasEnabled) input.sendHeld();
    wasEnabled = isEnabled;
  }

  function setContext(next: ScreenContext) {
    const last = context;
    if (last.isVisible && !next.isVisible) endControl();
    context = next;
    if (last.isVisible && !next.isVisible) {
      input.marks.clear();
      const { frameStatus } = state.get();
      // When the user returns, the old picture must not count as live. "stopped" remains, because no new
      // picture comes without a retry.
      set({ ...UNSEEN, ...(frameStatus === 'stopped' && { frameStatus }), isTyping: false, focus: null });
      page().dismissKeyboard();
    }
    if (last.isAiRunning !== next.isAiRunning) control?.rescheduleIdle();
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
      context = UNKNOWN;
      control?.dispose();
      control = null;
      timers.stopAll();
      input.dispose();
    },
  };
}

export type DeviceScreen = ReturnType<typeof createDeviceScreen>;
