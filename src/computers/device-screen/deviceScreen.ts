import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { createStore } from '@/lib/store';
import { createTimers } from '@/lib/timers';
import { askHandoffDone } from '../in-chat/handoffStore';
import type { Picture } from '../live-frame/keptFrames';
import type { LiveFrameStatus } from '../live-frame/liveFrameRun';
import type { PicturePoint } from '../remote-picture/pictureZoom';
import { failureText } from './controlFailureText';
import type { DeviceControlOp, Size } from './controlQueue';
import { type ControlPhase, createDeviceControl, type DeviceControl, idleReleaseMs } from './deviceControl';
import { lastingFailure, readScreen, type Surroundings, type Watched } from './screenState';
import { createScreenTyping } from './screenTyping';
import type { StageEvents } from './stageGestures';
import { createTapMarks } from './tapMarks';
import { takeTouchHint } from './touchHints';

const NOTICE_MS = 5000;
const SLOW_MS = 700;
const JUST_LEFT_MS = 8000;
/** Control that nobody uses ends. */
const REST_MS = 120_000;
const FOCUS_MS = 60_000;
const HINT_MS = { touch: 6000, drag: 8000, dragAgain: 5000 };
const DRAG_HINTS = 3;
/** Refusals after which somebody else controls the computer. */
const LOST: readonly unknown[] = ['CONTROL_STOPPED', 'HUMAN_CONTROL_ACTIVE'];
/** What the assistant can't do by itself is often a puzzle to be dragged. */
const ASKS_TO_DRAG = /拖|拽|滑块|滑塊|拼图|拼圖|drag|slider|puzzle/i;

export type DeviceScreenState = Watched & {
  /** Came with control while there was no live picture. */
  readonly screenshot: Picture | null;
  /** The live picture begins anew with each retry. */
  readonly retry: { readonly version: number; readonly resume: boolean };
  /** A step that has failed, in words. */
  readonly notice: string;
  /** Taking control takes a while. */
  readonly isSlow: boolean;
  readonly hint: 'touch' | 'drag' | null;
  /** Rises when a held button has come up by itself. */
  readonly holdLost: number;
  readonly isTyping: boolean;
  /** Where somebody types. */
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
const UNKNOWN: Surroundings = {
  headless: false,
  isVisible: false,
  isLandscape: false,
  isAiRunning: false,
  handoff: null,
};

/** What the page does for the screen. */
export type DeviceScreenPage = {
  /** Asks anew whether the computer is online; nothing when nobody knows. */
  checkConnection(): Promise<boolean | null | undefined>;
  hintViewOnly(): void;
  hideViewOnlyHint(): void;
  clearField(): void;
  dismissKeyboard(): void;
  /** Back to where the user came from. */
  leave(): void;
};

export type ScreenIds = {
  readonly deviceId: string;
  readonly conversationId: string;
  /** Names a computer that somebody shares; else empty. */
  readonly app: string;
};

/** A computer's screen on the phone: who controls it, and what becomes of touches and letters. */
export function createDeviceScreen(
  { deviceId, conversationId, app }: ScreenIds,
  page: () => DeviceScreenPage,
) {
  const userId = session.getUserId();
  const state = createStore(START);
  const marks = createTapMarks();
  const timers = createTimers<'notice' | 'slow' | 'left' | 'hint' | 'rest'>();
  let around = UNKNOWN;
  let control: DeviceControl | null = null;
  let lastTap: { point: PicturePoint; at: number } | null = null;
  let activeAt = 0;
  let dragHints = 0;
  let sendTap = () => {};
  let couldType = false;
  let wasEnabled = false;

  const read = () => readScreen(around, state.get());
  const push = (op: DeviceControlOp) => control?.push(op);
  const typing = createScreenTyping({
    push(op) {
      // Letters go where the user has tapped, not where the caret was.
      sendTap();
      push(op);
    },
    clearField: () => page().clearField(),
  });

  function set(next: Partial<DeviceScreenState>) {
    const known: Record<string, unknown> = state.get();
    if (Object.entries(next).every(([name, value]) => Object.is(known[name], value))) return;
    state.set({ ...state.get(), ...next });
    follow();
  }

  const noteActivity = () => {
    activeAt = Date.now();
  };

  // Control, from taking it to giving it back.

  function openControl(): DeviceControl {
    return createDeviceControl({
      key: `${userId}:${deviceId}`,
      async send(body) {
        if (session.getUserId() !== userId) throw new Error('Signed out');
        return api.deviceScreen(deviceId, body, null, app);
      },
      idleMs: () => idleReleaseMs(around.isAiRunning),
      wantsImage: () => state.get().frameStatus !== 'live',
      onPhase(phase) {
        timers.stop('slow');
        if (phase === 'connecting') timers.after('slow', SLOW_MS, () => set({ isSlow: true }));
        set({ phase, isSlow: false });
      },
      onLease(hasLease) {
        if (!hasLease) noteLeaving();
        set({ hasLease });
      },
      onFailure: takeFailure,
      onSettled: settle,
      onApplied() {
        set({ failure: null });
        hideHint('touch');
      },
      onScreenshot(screenshot) {
        if (state.get().frameStatus !== 'live') set({ screenshot, size: sameOrNew(screenshot) });
      },
    });
  }
  function closeControl() {
    control?.dispose();
    control = null;
    timers.stop('slow');
    set({ hasLease: false, phase: 'idle' satisfies ControlPhase, isSlow: false });
  }

  const sameOrNew = ({ width, height }: Size): Size => {
    const { size } = state.get();
    return size?.width === width && size.height === height ? size : { width, height };
  };

  function noteLeaving() {
    timers.after('left', JUST_LEFT_MS, () => set({ hasJustLeft: false }));
    set({ hasJustLeft: true });
  }

  function takeFailure(failure: unknown) {
    const code = failure instanceof Object && 'code' in failure ? failure.code : undefined;
    const failed = lastingFailure(code);
    timers.after('notice', NOTICE_MS, () => set({ notice: '' }));
    set({ notice: failureText(failure), ...(failed && { failure: failed }) });
    if (LOST.includes(code)) endControl();
  }

  function settle(op: DeviceControlOp, wasApplied: boolean) {
    if (op.kind === 'click' || op.kind === 'drag') marks.settle(op.mark);
    if (wasApplied) return;
    if (op.kind === 'press' || op.kind === 'move') set({ holdLost: state.get().holdLost + 1 });
    // Nobody knows what stands there now: letters that are deleted would be others.
    if (op.kind === 'type' || op.kind === 'key') typing.reset();
  }

  function watchRest() {
    timers.after('rest', Math.max(0, activeAt + REST_MS - Date.now()), () =>
      Date.now() - activeAt >= REST_MS ? endControl() : watchRest(),
    );
  }

  function takeOver() {
    const { canTakeOver } = read();
    if (!canTakeOver || state.get().inControl) return;
    noteActivity();
    page().hideViewOnlyHint();
    set({ inControl: true });
    typing.reset();
    control?.warm();
    watchRest();
    explainTouches();
  }

  /** What was typed still goes out. The field stays only where the keyboard does. */
  function endTyping() {
    if (!state.get().isTyping) return;
    typing.flush();
    typing.reset();
    if (!read().keyboardMayStand) closeTyping();
  }

  function endControl() {
    if (!state.get().inControl) return;
    endTyping();
    timers.stop('rest', 'hint');
    lastTap = null;
    set({ inControl: false, hint: null });
  }

  function handBack() {
    endControl();
    if (control && control.phase() !== 'idle') noteLeaving();
    // Whoever takes over next begins anew.
    closeControl();
    follow();
  }

  function finish() {
    handBack();
    askHandoffDone(conversationId, deviceId);
    page().leave();
  }

  // Hints on how to touch.

  function showHint(hint: 'touch' | 'drag', ms: number) {
    timers.after('hint', ms, () => set({ hint: null }));
    set({ hint });
  }
  function hideHint(hint: 'touch' | 'drag') {
    if (state.get().hint === hint) set({ hint: null });
  }
  function explainTouches() {
    dragHints = DRAG_HINTS;
    if (ASKS_TO_DRAG.test(around.handoff?.reason ?? '')) return showHint('drag', HINT_MS.drag);
    void takeTouchHint(around.availability?.hold === true).then((isDue) => {
      if (isDue && state.get().inControl && !state.get().hint) showHint('touch', HINT_MS.touch);
    });
  }

  // Letters.

  const recentTap = () => (lastTap && Date.now() - lastTap.at < FOCUS_MS ? lastTap.point : null);

  function openTyping() {
    if (!read().isEnabled) return;
    noteActivity();
    typing.reset();
    set({ isTyping: true, focus: recentTap() });
    hideHint('touch');
    control?.warm();
  }
  function closeTyping() {
    typing.flush();
    set({ isTyping: false, focus: null });
    page().dismissKeyboard();
  }
  /** The next letters go where the user has just touched. */
  function startText() {
    typing.flush();
    if (state.get().isTyping) typing.reset();
  }

  const typingEvents = {
    onTypingChange(text: string) {
      const { isEnabled, canTakeOver } = read();
      if (state.get().inControl) {
        noteActivity();
        typing.hold(text);
        if (isEnabled) typing.sendSoon();
        return;
      }
      if (!text) return;
      page().clearField();
      if (canTakeOver) page().hintViewOnly();
    },
    onTypingKey(key: string) {
      if (key !== 'Backspace' || !read().isEnabled) return;
      noteActivity();
      typing.backspace();
    },
    onTypingSubmit(text: string) {
      const { isEnabled, canTakeOver } = read();
      if (isEnabled) {
        noteActivity();
        typing.submit(text);
      } else if (!state.get().inControl && canTakeOver) page().hintViewOnly();
    },
  };

  // Touches.

  function noteTap(point: PicturePoint) {
    noteActivity();
    lastTap = { point, at: Date.now() };
  }
  const noteDrag = () => {
    dragHints = 0;
    hideHint('drag');
  };

  const stageEvents: StageEvents = {
    onPress() {
      noteActivity();
      hideHint('touch');
      typing.flush();
      control?.rescheduleIdle();
    },
    onWarm() {
      if (read().isEnabled) control?.warm();
    },
    onMark(point) {
      startText();
      return marks.add(point);
    },
    onTapWaits(send) {
      sendTap = send;
    },
    onTap(action, point, size, mark) {
      if (!control || !read().isEnabled) return marks.settle(mark);
      noteTap(point);
      push({ kind: 'click', action, point, size, mark });
    },
    onDrag(from, to, size, mark) {
      if (!control || !read().isEnabled) return marks.settle(mark);
      noteActivity();
      noteDrag();
      push({ kind: 'drag', from, to, size, mark });
    },
    onScroll(point, size, dx, dy) {
      if (!read().isEnabled) return;
      noteActivity();
      push({ kind: 'scroll', dx, dy, ...(point && size && { point, size }) });
    },
    onSwipe() {
      if (!read().isEnabled || !around.handoff || dragHints <= 0) return;
      dragHints -= 1;
      showHint('drag', HINT_MS.dragAgain);
    },
    onViewTap: () => page().hintViewOnly(),
    onHold(phase, point, size) {
      if (phase === 'down') {
        if (!read().isEnabled) return;
        noteTap(point);
        startText();
        noteDrag();
      }
      noteActivity();
      push({ kind: ({ down: 'press', move: 'move', up: 'lift' } as const)[phase], point, size });
    },
  };

  // The picture.

  const pictureEvents = {
    onFrame: (frame: Size) => set({ size: sameOrNew(frame) }),
    onStatusChange(frameStatus: LiveFrameStatus) {
      set({ frameStatus, ...(frameStatus === 'live' && { hadLiveFrame: true }) });
      if (frameStatus === 'live') control?.recover();
    },
    onBlockedChange: (isUnrecorded: boolean) => set({ isUnrecorded }),
  };

  async function retry() {
    const resume = state.get().frameStatus === 'stopped';
    const online = await page()
      .checkConnection()
      .catch(() => undefined);
    if (session.getUserId() !== userId || online === false) return;
    const { version } = state.get().retry;
    set({ failure: null, notice: '', hadLiveFrame: false, retry: { version: version + 1, resume } });
  }

  /** After every change: what can't go on ends, and what has become possible begins. */
  function follow() {
    const { isVisible, isLandscape } = around;
    const { isUnreachable, isEnabled, state: now, keyboardMayStand } = read();
    const isReachable = isVisible && !isUnreachable && deviceId !== '';
    if (!isReachable || now === 'stopped') endControl();
    if (isReachable) control ??= openControl();
    else if (control) closeControl();

    if (keyboardMayStand !== couldType) {
      couldType = keyboardMayStand;
      const { isTyping, inControl } = state.get();
      if (keyboardMayStand && !isTyping) {
        typing.reset();
        set({ isTyping: true, focus: null });
      }
      if (!keyboardMayStand && isTyping && !(isLandscape && inControl)) closeTyping();
    }
    if (isEnabled && !wasEnabled) typing.sendSoon();
    wasEnabled = isEnabled;
  }

  function give(next: Surroundings) {
    const last = around;
    if (last.isVisible && !next.isVisible) endControl();
    around = next;
    if (last.isVisible && !next.isVisible) {
      marks.clear();
      const { frameStatus } = state.get();
      // Nothing that is shown from before counts as live. Only "stopped" lasts: nothing new will come by itself.
      set({ ...UNSEEN, ...(frameStatus === 'stopped' && { frameStatus }), isTyping: false, focus: null });
      page().dismissKeyboard();
    }
    if (last.isAiRunning !== next.isAiRunning) control?.rescheduleIdle();
    follow();
  }

  return {
    state,
    marks,
    /** What was typed and hasn't arrived. */
    echo: typing.echo,
    give,
    takeOver,
    handBack,
    finish,
    retry: () => void retry(),
    openTyping,
    closeTyping,
    ...typingEvents,
    stageEvents,
    pictureEvents,
    /** The keyboard takes half of the stage: where one types stays in sight. */
    onKeyboardShown: () => set({ focus: recentTap() }),
    onKeyboardHidden() {
      if (state.get().isTyping && !read().keyboardMayStand) closeTyping();
    },
    dispose() {
      control?.dispose();
      control = null;
      typing.dispose();
      timers.stopAll();
      marks.clear();
    },
  };
}

export type DeviceScreen = ReturnType<typeof createDeviceScreen>;
