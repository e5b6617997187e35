import type { PicturePoint } from '../remote-picture/pictureZoom';
import type { DeviceControlOp } from './controlQueue';
import type { DeviceControl } from './deviceControl';
import type { DeviceScreenPage, DeviceScreenState } from './deviceScreen';
import type { ScreenContext, ScreenReading } from './screenState';
import { createScreenTyping } from './screenTyping';
import type { StageEvents } from './stageGestures';
import { createTapMarks } from './tapMarks';
import { createTouchHints } from './touchHints';

const FOCUS_MS = 60_000;

type InputScreen = {
  state(): DeviceScreenState;
  set(next: Partial<DeviceScreenState>): void;
  read(): ScreenReading;
  context(): ScreenContext;
  page(): DeviceScreenPage;
  control(): DeviceControl | null;
  noteActivity(): void;
  askForTap(): void;
};

export function createScreenInput(screen: InputScreen) {
  const { state, set, read, context, page, control, noteActivity, askForTap } = screen;
  const marks = createTapMarks();
  const hints = createTouchHints((hint) => set({ hint }));
  let lastTap: { point: PicturePoint; at: number } | null = null;
  let sendTap = () => {};
  /**
   * Set after a tap or text was lost: further letters might go to the wrong field, so they are refused until
   * the next tap.
   */
  let mustTapFirst = false;

  const push = (op: DeviceControlOp) => control()?.push(op);
  const typing = createScreenTyping({
    push(op) {
      // A tap that may become a double tap is sent first, so that the text goes where the user tapped.
      sendTap();
      push(op);
    },
    clearField: () => page().clearField(),
  });

  const recentTap = () => (lastTap && Date.now() - lastTap.at < FOCUS_MS ? lastTap.point : null);

  function noteTap(point: PicturePoint) {
    noteActivity();
    mustTapFirst = false;
    lastTap = { point, at: Date.now() };
  }
  function startNewText() {
    typing.flush();
    if (state().isTyping) typing.reset();
  }

  function openTyping() {
    if (!read().isEnabled) return;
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
      const { isEnabled, canTakeOver } = read();
      if (state().inControl && mustTapFirst) return text ? refuseTyping() : undefined;
      if (state().inControl) {
        noteActivity();
        typing.setTyped(text);
        if (isEnabled) typing.sendSoon();
        return;
      }
      if (!text) return;
      page().clearField();
      if (canTakeOver) page().hintViewOnly();
    },
    onTypingKey(key: string) {
      if (key !== 'Backspace' || !read().isEnabled) return;
      if (mustTapFirst) return refuseTyping();
      noteActivity();
      typing.backspace();
    },
    onTypingSubmit(text: string) {
      const { isEnabled, canTakeOver } = read();
      if (isEnabled && mustTapFirst) refuseTyping();
      else if (isEnabled) {
        noteActivity();
        typing.submit(text);
      } else if (!state().inControl && canTakeOver) page().hintViewOnly();
    },
    onKeyboardShown: () => set({ focus: recentTap() }),
    onKeyboardHidden() {
      if (state().isTyping && !read().keyboardMayStayOpen) closeTyping();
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
      if (read().isEnabled) control()?.warm();
    },
    onMark(point) {
      startNewText();
      return marks.add(point);
    },
    onTapWaits(send) {
      sendTap = send;
    },
    onTap(action, point, size, mark) {
      if (!control() || !read().isEnabled) {
        mustTapFirst = true;
        typing.reset();
        return marks.settle(mark);
      }
      noteTap(point);
      push({ kind: 'click', action, point, size, mark });
    },
    onDrag(from, to, size, mark) {
      if (!control() || !read().isEnabled) return marks.settle(mark);
      noteActivity();
      hints.dragged();
      push({ kind: 'drag', from, to, size, mark });
    },
    onScroll(point, size, dx, dy) {
      if (!read().isEnabled) return;
      noteActivity();
      push({ kind: 'scroll', dx, dy, ...(point && size && { point, size }) });
    },
    onSwipe() {
      if (read().isEnabled && context().handoff) hints.swiped();
    },
    onViewTap: () => page().hintViewOnly(),
    onHold(phase, point, size) {
      if (phase === 'down') {
        if (!read().isEnabled) return;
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

    begin() {
      typing.reset();
      mustTapFirst = false;
      const { handoff, availability } = context();
      hints.begin(handoff?.reason ?? '', availability?.hold === true);
    },
    end() {
      if (state().isTyping) {
        typing.flush();
        typing.reset();
        if (!read().keyboardMayStayOpen) closeTyping();
      }
      hints.end();
      lastTap = null;
    },
    openKeyboard() {
      typing.reset();
      set({ isTyping: true, focus: null });
    },
    sendHeld: typing.sendSoon,
    applied: hints.touched,
    settle(op: DeviceControlOp, wasApplied: boolean) {
      if (op.kind === 'click' || op.kind === 'drag') marks.settle(op.mark);
      if (wasApplied) return;
      if (op.kind === 'press' || op.kind === 'move') set({ holdLost: state().holdLost + 1 });
      const isText = op.kind === 'type' || op.kind === 'key';
      if (!isText && op.kind !== 'click' && op.kind !== 'press') return;
      // If a word is lost, sending the rest could reverse its meaning: "don't pay" would become "pay".
      mustTapFirst = true;
      typing.reset();
    },
    dispose() {
      typing.dispose();
      hints.end();
      marks.clear();
    },
  };
}
