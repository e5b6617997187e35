import { clamp } from '@/lib/clamp';
import { ImpactFeedbackStyle, impactAsync } from '@/platform/screen/haptics';
import type { FingerRingControls } from '../remote-picture/FingerRing';
import {
  createPictureMoves,
  distance,
  type StagePoint,
  type StageZoom,
} from '../remote-picture/pictureMoves';
import type { PicturePoint } from '../remote-picture/pictureZoom';
import { type ClickAction, type Size, wheelSteps } from './controlQueue';

/** A finger that doesn't move for this long is resting: lifted, it right-clicks; moved, it drags. */
const REST_AFTER_MS = 450;
/** If it rests for this much longer, the mouse button goes down, on computers that support holding it. */
const PRESS_AFTER_MS = 650;
/** While the mouse button is held, the pointer's moves are sent at most this often. */
const MOVE_INTERVAL_MS = 80;
const REMINDER_INTERVAL_MS = 2500;
const SWIPE_DISTANCE = 8;
const DRAG_DISTANCE = 10;
/** A second tap within this time and distance makes a double click. */
const DOUBLE_TAP = { ms: 250, points: 24 };
/**
 * A swipe that is faster than `speed` (points per millisecond) when it ends scrolls on, as if it lasted `ms`
 * longer.
 */
const WHEEL_FLING = { speed: 0.5, ms: 250, maxSteps: 12 };

export type StageState = {
  /** If false, touches only pan and zoom the picture. */
  readonly enabled: boolean;
  readonly size: Size | null;
  readonly canHold: boolean;
  /** Number of wheel steps for a swipe across the whole picture. */
  readonly wheelStepsPerPicture: number;
};

export type StageEvents = {
  /** A finger touches the picture. */
  onPress(): void;
  /** Input will follow soon, so the computer should grant control already. */
  onWarm(): void;
  /** Marks a tap on the picture with a ring, and returns the ring's id. */
  onMark(point: PicturePoint): number;
  /**
   * Called while a tap waits for a possible second one. `send` sends the tap at once, for input that must
   * follow the tap.
   */
  onTapPending(send: () => void): void;
  onTap(action: ClickAction, point: PicturePoint, size: Size, mark: number): void;
  onDrag(from: PicturePoint, to: PicturePoint, size: Size, mark: number): void;
  /** `dx` and `dy` are wheel steps. `point` is given only for the first steps of a swipe. */
  onScroll(point: PicturePoint | null, size: Size | null, dx: number, dy: number): void;
  /** A swipe begins to pan the picture or to scroll. */
  onSwipe(): void;
  /** A tap by a user who isn't in control. */
  onViewTap(): void;
  /** The mouse button is held down from "down" to "up". */
  onHold(phase: 'down' | 'move' | 'up', point: PicturePoint, size: Size): void;
};

/**
 * "pending": it may still become a tap. "resting": the finger hasn't moved for a while. "press": the mouse
 * button is down. "released": the computer has released the button by itself. "drag": the whole drag is sent
 * when the finger is lifted.
 */
type Mode = 'pending' | 'resting' | 'press' | 'released' | 'drag' | 'pan' | 'scroll' | 'pinch';

type Gesture = {
  mode: Mode;
  /** The user isn't in control: touches only pan and zoom. */
  readonly viewOnly: boolean;
  /** Where the first finger touched, measured on the stage and on the picture. */
  readonly at: StagePoint;
  readonly start: PicturePoint;
  readonly isOnPicture: boolean;
  readonly size: Size | null;
  /** The touch stopped a picture that was still moving after a swipe. */
  readonly hasStoppedFling: boolean;
  isSecondTap: boolean;
  /** The point of the picture under the finger now. */
  end: PicturePoint;
  /** The largest number of fingers so far. */
  fingers: number;
  /** How far the finger had moved from `at` at the previous event. */
  lastTravel: StagePoint;
  /** Once a resting finger has moved far enough, the remote pointer follows every move. */
  hasMoved: boolean;
  /** Direction in which the swipe scrolls. */
  axis: 'x' | 'y';
  /** Fraction of a wheel step that is left over from the previous move. */
  wheelRemainder: number;
  hasScrolled: boolean;
};

/** A tap that waits for a possible second one. */
type PendingClick = {
  readonly point: PicturePoint;
  readonly at: StagePoint;
  readonly size: Size;
  readonly time: number;
  readonly mark: number;
};

type Timer = ReturnType<typeof setTimeout>;

const clampToPicture = ({ x, y }: PicturePoint) => ({ x: clamp(x, 0, 1), y: clamp(y, 0, 1) });

/** Turns touches on the picture of a remote screen into mouse input, or into panning and zooming. */
export function createStageGestures(
  zoom: StageZoom,
  ring: FingerRingControls,
  state: () => StageState,
  events: () => StageEvents,
) {
  let active: Gesture | null = null;
  const timers: { rest?: Timer; move?: Timer; reminder?: Timer; click?: Timer } = {};
  let pendingClick: PendingClick | null = null;
  const moves = createPictureMoves(zoom, () => events().onViewTap());

  function stopTimers() {
    clearTimeout(timers.rest);
    clearTimeout(timers.move);
    clearInterval(timers.reminder);
    timers.move = undefined;
  }

  function sendPendingClick(action: ClickAction = 'click') {
    clearTimeout(timers.click);
    const click = pendingClick;
    pendingClick = null;
    if (click) events().onTap(action, click.point, click.size, click.mark);
  }

  function press(gesture: Gesture, size: Size, at: StagePoint) {
    clearTimeout(timers.rest);
    gesture.mode = 'press';
    void impactAsync(ImpactFeedbackStyle.Medium);
    ring.show(at, 'pressing');
    events().onHold('down', gesture.start, size);
    // The computer releases a held button unless it is reminded regularly.
    timers.reminder = setInterval(() => events().onHold('move', gesture.end, size), REMINDER_INTERVAL_MS);
  }

  function beginRest(gesture: Gesture) {
    sendPendingClick();
    gesture.mode = 'resting';
    void impactAsync(ImpactFeedbackStyle.Light);
    ring.show(gesture.at, 'resting');
    events().onWarm();
    const { size } = gesture;
    if (size && state().canHold)
      timers.rest = setTimeout(() => press(gesture, size, gesture.at), PRESS_AFTER_MS);
  }

  function swipe(gesture: Gesture, dx: number, dy: number) {
    if (!gesture.viewOnly) {
      sendPendingClick();
      stopTimers();
    }
    if (gesture.viewOnly || zoom.canPan(dx, dy)) {
      gesture.mode = 'pan';
      // The picture no longer has to keep the tapped point in view.
      zoom.hold(null);
    } else {
      gesture.mode = 'scroll';
      gesture.axis = Math.abs(dx) > Math.abs(dy) ? 'x' : 'y';
      events().onWarm();
    }
    const isPlainSwipe = gesture.isOnPicture && !gesture.hasStoppedFling && gesture.fingers === 1;
    if (!gesture.viewOnly && isPlainSwipe) events().onSwipe();
  }

  function pinch(gesture: Gesture, one: StagePoint, other: StagePoint) {
    if (gesture.mode !== 'pinch') {
      gesture.mode = 'pinch';
      sendPendingClick();
      stopTimers();
      ring.hide();
      zoom.hold(null);
    }
    moves.pinch(one, other);
  }

  function movePointer(gesture: Gesture, at: StagePoint) {
    ring.move(at);
    gesture.end = clampToPicture(zoom.pointAt(at.x, at.y));
  }

  function stepsFor(axis: 'x' | 'y', distance: number, remainder: number) {
    const extent = axis === 'x' ? zoom.fit.w : zoom.fit.h;
    return wheelSteps(distance, extent, zoom.current().s, remainder, state().wheelStepsPerPicture);
  }

  function scroll(gesture: Gesture, travel: StagePoint) {
    const { axis, start, size } = gesture;
    const moved = travel[axis] - gesture.lastTravel[axis];
    const { steps, carry } = stepsFor(axis, moved, gesture.wheelRemainder);
    gesture.wheelRemainder = carry;
    if (!steps) return;
    const isFirst = gesture.isOnPicture && !gesture.hasScrolled;
    gesture.hasScrolled = true;
    turnWheel(axis, steps, isFirst ? start : null, isFirst ? size : null);
  }
  const turnWheel = (
    axis: 'x' | 'y',
    steps: number,
    point: PicturePoint | null = null,
    size: Size | null = null,
  ) => events().onScroll(point, size, axis === 'x' ? steps : 0, axis === 'y' ? steps : 0);

  function moveOneFinger(gesture: Gesture, at: StagePoint) {
    const travel = { x: at.x - gesture.at.x, y: at.y - gesture.at.y };
    const distanceFromStart = Math.hypot(travel.x, travel.y);
    switch (gesture.mode) {
      case 'pending':
        if (distanceFromStart >= SWIPE_DISTANCE) swipe(gesture, travel.x, travel.y);
        break;
      case 'pan':
        moves.shift(travel.x - gesture.lastTravel.x, travel.y - gesture.lastTravel.y);
        break;
      case 'resting':
        if (distanceFromStart < DRAG_DISTANCE) break;
        if (gesture.size && state().canHold) press(gesture, gesture.size, at);
        else gesture.mode = 'drag';
        clearTimeout(timers.rest);
        gesture.hasMoved = true;
        movePointer(gesture, at);
        break;
      case 'press': {
        gesture.hasMoved ||= distanceFromStart >= DRAG_DISTANCE;
        const { size } = gesture;
        if (!gesture.hasMoved || !size) break;
        movePointer(gesture, at);
        timers.move ??= setTimeout(() => {
          timers.move = undefined;
          events().onHold('move', gesture.end, size);
        }, MOVE_INTERVAL_MS);
        break;
      }
      case 'drag':
        movePointer(gesture, at);
        break;
      case 'scroll':
        scroll(gesture, travel);
        break;
    }
    gesture.lastTravel = travel;
  }

  function endTap({ start, at, isSecondTap }: Gesture, size: Size) {
    if (isSecondTap && pendingClick) return sendPendingClick('double_click');
    sendPendingClick();
    const mark = events().onMark(start);
    events().onWarm();
    pendingClick = { point: start, at, size, mark, time: Date.now() };
    const send = () => sendPendingClick();
    timers.click = setTimeout(send, DOUBLE_TAP.ms);
    events().onTapPending(send);
  }

  function flingWheel({ axis }: Gesture, velocity: StagePoint) {
    const speed = velocity[axis];
    if (Math.abs(speed) < WHEEL_FLING.speed) return;
    const { steps } = stepsFor(axis, speed * WHEEL_FLING.ms, 0);
    const limitedSteps = clamp(steps, -WHEEL_FLING.maxSteps, WHEEL_FLING.maxSteps);
    if (limitedSteps) turnWheel(axis, limitedSteps);
  }

  /** `velocity` is null if the gesture was cancelled. */
  function finish(velocity: StagePoint | null) {
    const gesture = active;
    active = null;
    if (!gesture) return;
    const { mode, size, start, end, fingers, hasStoppedFling, isOnPicture } = gesture;
    stopTimers();
    moves.endPinch();
    if (mode === 'pan' && velocity) moves.endPan(velocity);
    if (mode === 'pinch') zoom.onPinchEnd();
    const isTap = velocity !== null && mode === 'pending' && fingers === 1 && !hasStoppedFling;
    if (gesture.viewOnly) {
      if (isTap) moves.tap(gesture.at);
      return;
    }
    if (mode === 'press' && size) events().onHold('up', end, size);
    if (mode === 'press' || mode === 'resting' || mode === 'drag') ring.hide();

    const isClick = isTap && isOnPicture;
    if (!isClick || !size || !state().enabled) sendPendingClick();
    if (!velocity || !size || !state().enabled) return;
    if (isClick) endTap(gesture, size);
    if (mode === 'resting' && isOnPicture) events().onTap('right_click', start, size, events().onMark(start));
    if (mode === 'drag') events().onDrag(start, end, size, events().onMark(end));
    if (mode === 'scroll') flingWheel(gesture, velocity);
  }

  return {
    isActive: () => active !== null,

    start(at: StagePoint, fingers: number) {
      stopTimers();
      const { enabled, size } = state();
      const hasStoppedFling = zoom.stopCoast();
      const { inside, ...point } = zoom.pointAt(at.x, at.y);
      const gesture: Gesture = {
        mode: 'pending',
        viewOnly: !enabled,
        at,
        start: point,
        end: point,
        isOnPicture: inside,
        size,
        hasStoppedFling,
        isSecondTap: false,
        fingers: Math.max(1, fingers),
        lastTravel: { x: 0, y: 0 },
        hasMoved: false,
        axis: 'y',
        wheelRemainder: 0,
        hasScrolled: false,
      };
      active = gesture;
      if (!enabled) return sendPendingClick();
      gesture.isSecondTap =
        pendingClick !== null &&
        Date.now() - pendingClick.time <= DOUBLE_TAP.ms &&
        distance(at, pendingClick.at) <= DOUBLE_TAP.points;
      if (gesture.isSecondTap) clearTimeout(timers.click);
      else sendPendingClick();
      events().onPress();
      if (!inside || hasStoppedFling) return;
      timers.rest = setTimeout(() => {
        if (active === gesture && gesture.mode === 'pending' && gesture.fingers === 1) beginRest(gesture);
      }, REST_AFTER_MS);
    },

    move(fingers: readonly StagePoint[]) {
      const [one, other] = fingers;
      if (!active || !one) return;
      active.fingers = Math.max(active.fingers, fingers.length);
      const keepsOneFinger = active.mode === 'drag' || active.mode === 'press' || active.mode === 'released';
      if (other && !keepsOneFinger) return pinch(active, one, other);
      moves.endPinch();
      moveOneFinger(active, one);
    },

    end(at: StagePoint, velocity: StagePoint) {
      if (!active) return;
      const [dx, dy] = [at.x - active.at.x, at.y - active.at.y];
      if (active.mode === 'pending' && Math.hypot(dx, dy) >= SWIPE_DISTANCE) swipe(active, dx, dy);
      finish(velocity);
    },
    cancel: () => finish(null),

    /** Call when the computer has released the held mouse button by itself. */
    loseHold() {
      if (active?.mode !== 'press') return;
      stopTimers();
      ring.hide();
      active.mode = 'released';
    },

    dispose() {
      active = null;
      pendingClick = null;
      stopTimers();
      clearTimeout(timers.click);
      moves.dispose();
    },
  };
}

export type StageGestures = ReturnType<typeof createStageGestures>;
