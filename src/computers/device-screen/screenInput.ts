import type { PicturePoint } from '../remote-picture/pictureZoom';
import type { DeviceControlOp } from './controlQueue';
import type { DeviceControl } from './deviceControl';
import type { DeviceScreenPage, DeviceScreenState } from './deviceScreen';
import type { ScreenReading, Surroundings } from './screenState';
import { createScreenTyping } from './screenTyping';
import type { StageEvents } from './stageGestures';
import { createTapMarks } from './tapMarks';
import { createTouchHints } from './touchHints';

/** A tap of long ago says nothing of where somebody types. */
const FOCUS_MS = 60_000;

/** What touches and letters need of their screen. */
type InputScreen = {
  state(): DeviceScreenState;
  set(next: Partial<DeviceScreenState>): void;
  read(): ScreenReading;
  around(): Surroundings;
  page(): DeviceScreenPage;
  control(): DeviceControl | null;
  /** Somebody is there. */
  noteActivity(): void;
  /** Says that letters wait for a tap. */
  askForTap(): void;
};

/** What becomes of touches and letters on a computer's screen. */
export function createScreenInput(screen: InputScreen) {
  const { state, set, read, around, page, control, noteActivity, askForTap } = screen;
  const marks = createTapMarks();
  const hints = createTouchHints((hint) => set({ hint }));
  let lastTap: { point: PicturePoint; at: number } | null = null;
  let sendTap = () => {};
  /** A tap or a word was lost: letters would go where the user doesn't want them, until the next tap. */
  let isAstray = false;

  const push = (op: DeviceControlOp) => control()?.push(op);
  const typing = createScreenTyping({
    push(op) {
      // Letters go where the user has tapped, not where the caret was.
      sendTap();
      push(op);
    },
    clearField: () => page().clearField(),
  });

  const recentTap = () => (lastTap && Date.now() - lastTap.at < FOCUS_MS ? lastTap.point : null);

  function noteTap(point: PicturePoint) {
    noteActivity();
    isAstray = false;
    lastTap = { point, at: Date.now() };
  }
  /** The next letters go where the user has just touched. */
  function startText() {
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

  function turnAway() {
    noteActivity();
    typing.reset();
    askForTap();
  }

  const typingEvents = {
    onTypingChange(text: string) {
      const { isEnabled, canTakeOver } = read();
      if (state().inControl && isAstray) return text ? turnAway() : undefined;
      if (state().inControl) {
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
      if (isAstray) return turnAway();
      noteActivity();
      typing.backspace();
    },
    onTypingSubmit(text: string) {
      const { isEnabled, canTakeOver } = read();
      if (isEnabled && isAstray) turnAway();
      else if (isEnabled) {
        noteActivity();
        typing.submit(text);
      } else if (!state().inControl && canTakeOver) page().hintViewOnly();
    },
    /** The keyboard takes half of the stage: where one types stays in sight. */
    onKeyboardShown: () => set({ focus: recentTap() }),
    onKeyboardHidden() {
      if (state().isTyping && !read().keyboardMayStand) closeTyping();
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
      startText();
      return marks.add(point);
    },
    onTapWaits(send) {
      sendTap = send;
    },
    onTap(action, point, size, mark) {
      if (!control() || !read().isEnabled) {
        isAstray = true;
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
      if (read().isEnabled && around().handoff) hints.swiped();
    },
    onViewTap: () => page().hintViewOnly(),
    onHold(phase, point, size) {
      if (phase === 'down') {
        if (!read().isEnabled) return;
        noteTap(point);
        startText();
        hints.dragged();
      }
      noteActivity();
      push({ kind: ({ down: 'press', move: 'move', up: 'lift' } as const)[phase], point, size });
    },
  };

  return {
    marks,
    /** What was typed and hasn't arrived. */
    echo: typing.echo,
    openTyping,
    closeTyping,
    typingEvents,
    stageEvents,

    /** The user has taken control. */
    begin() {
      typing.reset();
      isAstray = false;
      const { handoff, availability } = around();
      hints.begin(handoff?.reason ?? '', availability?.hold === true);
    },
    /** What was typed still goes out. The field stays only where the keyboard does. */
    end() {
      if (state().isTyping) {
        typing.flush();
        typing.reset();
        if (!read().keyboardMayStand) closeTyping();
      }
      hints.end();
      lastTap = null;
    },
    /** The keyboard stands again, with an empty field. */
    standKeyboard() {
      typing.reset();
      set({ isTyping: true, focus: null });
    },
    /** What was typed while nothing could be sent. */
    sendHeld: typing.sendSoon,
    /** A step has reached the computer. */
    applied: hints.touched,
    /** A step is over, one way or the other. */
    settle(op: DeviceControlOp, wasApplied: boolean) {
      if (op.kind === 'click' || op.kind === 'drag') marks.settle(op.mark);
      if (wasApplied) return;
      if (op.kind === 'press' || op.kind === 'move') set({ holdLost: state().holdLost + 1 });
      const isText = op.kind === 'type' || op.kind === 'key';
      if (!isText && op.kind !== 'click' && op.kind !== 'press') return;
      // "Pay Anna not today" without its "not" is another message.
      isAstray = true;
      typing.reset();
    },
    dispose() {
      typing.dispose();
      hints.end();
      marks.clear();
    },
  };
}
