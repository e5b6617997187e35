/*
 * Turns taps, drags, scrolls, holds and typed text into operations for the current control
 * session, and keeps text from landing in the wrong field. Gestures are pushed directly, whereas
 * text passes through the typing helper, which sends a waiting tap first. The outcome comes back
 * through settle: a lost click, press, text or key sets mustTapFirst, and typing is then refused
 * until another tap or hold is accepted or control begins anew. Screen state is read afresh
 * through the accessors at each event.
 */
import type { PicturePoint } from '../remote-picture/pictureZoom';
import type { DeviceControlOp } from './controlQueue';
import type { DeviceControl } from './deviceControl';
import type { DeviceScreenPage, DeviceScreenState } from './deviceScreen';
import type { DerivedScreen, ScreenContext } from './screenState';
import { createScreenTyping } from './screenTyping';
import type { StageEvents } from './stageGestures';
import { createTapMarks } from './tapMarks';
import { createTouchHints } from './touchHints';

const RECENT_TAP_MS = 60_000;

/** The functions of `createDeviceScreen` that input needs. */
type ScreenAccess = {
  state(): DeviceScreenState;
  set(next: Partial<DeviceScreenState>): void;
  derivedState(): DerivedScreen;
  context(): ScreenContext;
  page(): DeviceScreenPage;
  control(): DeviceControl | null;
  noteActivity(): void;
  /** Tells the user that text was lost, and to tap the field again. */
  askForTap(): void;
};

export function createScreenInput(screen: ScreenAccess) {
  const { state, set, derivedState, context, page, control, noteActivity, askForTap } = screen;
  const marks = createTapMarks();
  const hints = createTouchHints((hint) => set({ hint }));
  let lastTap: { point: PicturePoint; at: number } | null = null;
  /** Sends a tap that waits for a possible second one. */
  let sendPendingTap = () => {};
  /**
   * Set after a tap or text was lost: further letters might go to the wrong field, so they are refused until
   * the next tap.
   */
  let mustTapFirst = false;

  const push = (op: DeviceControlOp) => control()?.push(op);
  const typing = createScreenTyping({
    push(op) {
      // The tap goes first, so that the text lands where the user tapped.
      sendPendingTap();
      // This calls the outer push, not the method around it, so there is no recursion.
      push(op);
    },
    clearField: () => page().clearField(),
    isBehind: () => control()?.isBehind() ?? false,
  });

  // Null without a tap, or once the last one is 60 seconds old, so the focus isn't placed at a
  // forgotten spot.
  const recentTap = () => (lastTap && Date.now() - lastTap.at < RECENT_TAP_MS ? lastTap.point : null);

  function noteTap(point: PicturePoint) {
    noteActivity();
    mustTapFirst = false;
    lastTap = { point, at: Date.now() };
  }
  function startNewText() {
    // Flushing has to come before the reset, which drops whatever is still unsent. Text typed
    // before a new tap thus goes out ahead of that tap.
    typing.flush();
    if (state().isTyping) typing.reset();
  }

  /** Called by the keyboard button, which is shown only in landscape. */
  function openTyping() {
    if (!derivedState().isEnabled) return;
    noteActivity();
    typing.reset();
    set({ isTyping: true, focus: recentTap() });
    hints.touched();
    control()?.warm();
  }
  function closeTyping() {
    typing.flush();
    set({ isTyping: false, focus: null });
    page().dismissKeyboard();
  }

  function refuseTyping() {
    noteActivity();
    typing.reset();
    askForTap();
  }

  const typingEvents = {
    onTypingChange(text: string) {
      const { isEnabled, canTakeOver } = derivedState();
      // An empty text asks for nothing, so it passes silently instead of telling the user to tap
      // again.
      if (state().inControl && mustTapFirst) return text ? refuseTyping() : undefined;
      if (state().inControl) {
        noteActivity();
        typing.setTyped(text);
        // In control but not enabled, for example while the picture reconnects, the text is only
        // recorded. sendUnsentText can send it later.
        if (isEnabled) typing.sendSoon();
        return;
      }
      if (!text) return;
      page().clearField();
      if (canTakeOver) page().hintViewOnly();
    },
    onTypingKey(key: string) {
      if (key !== 'Backspace' || !derivedState().isEnabled) return;
      if (mustTapFirst) return refuseTyping();
      noteActivity();
      typing.backspace();
    },
    onTypingSubmit(text: string) {
      const { isEnabled, canTakeOver } = derivedState();
      if (isEnabled && mustTapFirst) refuseTyping();
      else if (isEnabled) {
        noteActivity();
        typing.submit(text);
      } else if (!state().inControl && canTakeOver) page().hintViewOnly();
    },
    onKeyboardShown: () => set({ focus: recentTap() }),
    onKeyboardHidden() {
      // In portrait, hiding the keyboard normally leaves typing on; it ends only where the
      // keyboard may not stay open.
      if (state().isTyping && !derivedState().keyboardMayStayOpen) closeTyping();
    },
  };

  const stageEvents: StageEvents = {
    onPress() {
      noteActivity();
      hints.touched();
      typing.flush();
      control()?.rescheduleIdle();
    },
    onWarm() {
      if (derivedState().isEnabled) control()?.warm();
    },
    onMark(point) {
      startNewText();
      return marks.add(point);
    },
    onTapPending(send) {
      // The function stays stored until another replaces it and runs before each operation that
      // typing pushes, so it must do nothing once its tap has gone out.
      sendPendingTap = send;
    },
    onTap(action, point, size, mark) {
      if (!control() || !derivedState().isEnabled) {
        // The user may have aimed at another field while the picture was away. Without this, the
        // next letters would go to the field that was focused before.
        mustTapFirst = true;
        typing.reset();
        return marks.settle(mark);
      }
      // Accepting the tap lifts the typing block at once; settle sets it again if the computer
      // refuses the click.
      noteTap(point);
      push({ kind: 'click', action, point, size, mark });
    },
    onDrag(from, to, size, mark) {
      if (!control() || !derivedState().isEnabled) return marks.settle(mark);
      noteActivity();
      hints.dragged();
      push({ kind: 'drag', from, to, size, mark });
    },
    onScroll(point, size, dx, dy) {
      if (!derivedState().isEnabled) return;
      noteActivity();
      // Point and size travel together or not at all, because screenBody returns null for a point
      // without a size.
      push({ kind: 'scroll', dx, dy, ...(point && size && { point, size }) });
    },
    onSwipe() {
      if (derivedState().isEnabled && context().handoff) hints.swiped();
    },
    onViewTap: () => page().hintViewOnly(),
    onHold(phase, point, size) {
      if (phase === 'down') {
        // Only the start of a hold is checked. Moves and the final lift are pushed even if the
        // screen is no longer enabled, so that a button pressed earlier can still come up.
        if (!derivedState().isEnabled) return;
        noteTap(point);
        startNewText();
        hints.dragged();
      }
      noteActivity();
      push({ kind: ({ down: 'press', move: 'move', up: 'lift' } as const)[phase], point, size });
    },
  };

  return {
    marks,
    unsent: typing.unsent,
    openTyping,
    closeTyping,
    typingEvents,
    stageEvents,

    controlBegan() {
      typing.reset();
      mustTapFirst = false;
      const { handoff, availability } = context();
      hints.controlBegan(handoff?.reason ?? '', availability?.hold === true);
    },
    controlEnded() {
      if (state().isTyping) {
        typing.flush();
        typing.reset();
        if (!derivedState().keyboardMayStayOpen) closeTyping();
      }
      hints.controlEnded();
      // A tap from this session must not set the focus in the next one.
      lastTap = null;
    },
    /** In portrait, the keyboard is open from the start. */
    showKeyboard() {
      typing.reset();
      set({ isTyping: true, focus: null });
    },
    sendUnsentText: typing.sendSoon,
    inputApplied: hints.touched,
    /** Called when the computer has applied or refused an input. */
    settle(op: DeviceControlOp, wasApplied: boolean) {
      // The mark is settled for applied and refused inputs alike, hence before the early return.
      if (op.kind === 'click' || op.kind === 'drag') marks.settle(op.mark);
      if (wasApplied) return;
      // A counter rather than a flag, so that two lost holds in a row are two separate state
      // changes.
      if (op.kind === 'press' || op.kind === 'move') set({ holdLost: state().holdLost + 1 });
      const isText = op.kind === 'type' || op.kind === 'key';
      // Lost drags, scrolls, moves and lifts leave the typed text alone.
      if (!isText && op.kind !== 'click' && op.kind !== 'press') return;
      // If a word is lost, sending the rest could reverse its meaning: "don't pay" would become "pay".
      mustTapFirst = true;
      typing.reset();
    },
    dispose() {
      typing.dispose();
      hints.controlEnded();
      marks.clear();
    },
  };
}
