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

const HOLD_MS = 450;
/** After a touch of this length, the mouse button goes down, if the computer supports holding it. */
const DEEP_MS = 650;
const TRAIL_MS = 80;
const BEAT_MS = 2500;
const SWIPE_FROM = 8;
const DRAG_FROM = 10;
const SECOND_TAP = { ms: 250, points: 24 };
const WHEEL_FLING = { speed: 0.5, ms: 250, most: 12 };

export type StageState = {
  /** If false, touches only pan and zoom the picture. */
  readonly enabled: boolean;
  readonly size: Size | null;
  readonly canHold: boolean;
  /** Number of wheel steps for a swipe across the whole picture. */
  readonly perPicture: number;
};

export type StageEvents = {
  onPress(): void;
  onWarm(): void;
  onMark(point: PicturePoint): number;
  /**
   * Called while a tap waits for a possible second one. `send` sends the tap at once, for input that must
   * follow the tap.
   */
  onTapWaits(send: () => void): void;
  onTap(action: ClickAction, point: PicturePoint, size: Size, mark: number): void;
  onDrag(from: PicturePoint, to: PicturePoint, size: Size, mark: number): void;
  onScroll(point: PicturePoint | null, size: Size | null, dx: number, dy: number): void;
  onSwipe(): void;
  onViewTap(): void;
  onHold(phase: 'down' | 'move' | 'up', point: PicturePoint, size: Size): void;
};

/**
 * "held": the finger rests. "press": the mouse button is down. "over": the computer has released the button
 * by itself. "drag": the whole drag is sent when the finger is lifted.
 */
type Mode = 'pending' | 'held' | 'press' | 'over' | 'drag' | 'pan' | 'scroll' | 'pinch';

type Gesture = {
  mode: Mode;
  readonly isView: boolean;
  readonly at: StagePoint;
  readonly start: PicturePoint;
  readonly isOnPicture: boolean;
  readonly size: Size | null;
  /** The touch stopped a picture that was still moving after a swipe. */
  readonly hasStopped: boolean;
  isSecond: boolean;
  end: PicturePoint;
  fingers: number;
  last: StagePoint;
  follows: boolean;
  axis: 'x' | 'y';
  carry: number;
  hasPlace: boolean;
};

type PendingClick = {
  readonly point: PicturePoint;
  readonly at: StagePoint;
  readonly size: Size;
  readonly time: number;
  readonly mark: number;
};

type Timer = ReturnType<typeof setTimeout>;

const onPicture = ({ x, y }: PicturePoint) => ({ x: clamp(x, 0, 1), y: clamp(y, 0, 1) });

export function createStageGestures(
  zoom: StageZoom,
  ring: FingerRingControls,
  state: () => StageState,
  events: () => StageEvents,
) {
  let gesture: Gesture | null = null;
  const timers: { hold?: Timer; trail?: Timer; beat?: Timer; click?: Timer } = {};
  let pendingClick: PendingClick | null = null;
  const moves = createPictureMoves(zoom, () => events().onViewTap());

  function stopHolding() {
    clearTimeout(timers.hold);
    clearTimeout(timers.trail);
    clearInterval(timers.beat);
    timers.trail = undefined;
  }

  function sendPendingClick(action: ClickAction = 'click') {
    clearTimeout(timers.click);
    const click = pendingClick;
    pendingClick = null;
    if (click) events().onTap(action, click.point, click.size, click.mark);
  }

  function press(of: Gesture, size: Size, at: StagePoint) {
    clearTimeout(timers.hold);
    of.mode = 'press';
    void impactAsync(ImpactFeedbackStyle.Medium);
    ring.show(at, true);
    events().onHold('down', of.start, size);
    // The computer releases a held button unless it is reminded regularly.
    timers.beat = setInterval(() => events().onHold('move', of.end, size), BEAT_MS);
  }

  function rest(of: Gesture) {
    sendPendingClick();
    of.mode = 'held';
    void impactAsync(ImpactFeedbackStyle.Light);
    ring.show(of.at, false);
    events().onWarm();
    const { size } = of;
    if (size && state().canHold) timers.hold = setTimeout(() => press(of, size, of.at), DEEP_MS);
  }

  function swipe(of: Gesture, dx: number, dy: number) {
    if (!of.isView) {
      sendPendingClick();
      stopHolding();
    }
    if (of.isView || zoom.canPan(dx, dy)) {
      of.mode = 'pan';
      zoom.hold(null);
    } else {
      of.mode = 'scroll';
      of.axis = Math.abs(dx) > Math.abs(dy) ? 'x' : 'y';
      events().onWarm();
    }
    if (!of.isView && of.isOnPicture && !of.hasStopped && of.fingers === 1) events().onSwipe();
  }

  function pinch(of: Gesture, one: StagePoint, other: StagePoint) {
    if (of.mode !== 'pinch') {
      of.mode = 'pinch';
      sendPendingClick();
      stopHolding();
      ring.hide();
      zoom.hold(null);
    }
    moves.pinch(one, other);
  }

  function follow(of: Gesture, at: StagePoint) {
    ring.move(at);
    of.end = onPicture(zoom.pointAt(at.x, at.y));
  }

  function scroll(of: Gesture, travel: StagePoint) {
    const { axis, start, size } = of;
    const extent = axis === 'x' ? zoom.fit.w : zoom.fit.h;
    const way = travel[axis] - of.last[axis];
    const { steps, carry } = wheelSteps(way, extent, zoom.current().s, of.carry, state().perPicture);
    of.carry = carry;
    if (!steps) return;
    const isFirst = of.isOnPicture && !of.hasPlace;
    of.hasPlace = true;
    turnWheel(axis, steps, isFirst ? start : null, isFirst ? size : null);
  }
  const turnWheel = (
    axis: 'x' | 'y',
    steps: number,
    point: PicturePoint | null = null,
    size: Size | null = null,
  ) => events().onScroll(point, size, axis === 'x' ? steps : 0, axis === 'y' ? steps : 0);

  function moveOne(of: Gesture, at: StagePoint) {
    const travel = { x: at.x - of.at.x, y: at.y - of.at.y };
    const way = Math.hypot(travel.x, travel.y);
    switch (of.mode) {
      case 'pending':
        if (way >= SWIPE_FROM) swipe(of, travel.x, travel.y);
        break;
      case 'pan':
        moves.shift(travel.x - of.last.x, travel.y - of.last.y);
        break;
      case 'held':
        if (way < DRAG_FROM) break;
        if (of.size && state().canHold) press(of, of.size, at);
        else of.mode = 'drag';
        clearTimeout(timers.hold);
        of.follows = true;
        follow(of, at);
        break;
      case 'press': {
        of.follows ||= way >= DRAG_FROM;
        const { size } = of;
        if (!of.follows || !size) break;
        follow(of, at);
        timers.trail ??= setTimeout(() => {
          timers.trail = undefined;
          events().onHold('move', of.end, size);
        }, TRAIL_MS);
        break;
      }
      case 'drag':
        follow(of, at);
        break;
      case 'scroll':
        scroll(of, travel);
        break;
    }
    of.last = travel;
  }

  function endTap({ start, at, isSecond }: Gesture, size: Size) {
    if (isSecond && pendingClick) return sendPendingClick('double_click');
    sendPendingClick();
    const mark = events().onMark(start);
    events().onWarm();
    pendingClick = { point: start, at, size, mark, time: Date.now() };
    const send = () => sendPendingClick();
    timers.click = setTimeout(send, SECOND_TAP.ms);
    events().onTapWaits(send);
  }

  function flingWheel({ axis }: Gesture, velocity: StagePoint) {
    const speed = velocity[axis];
    if (Math.abs(speed) < WHEEL_FLING.speed) return;
    const extent = axis === 'x' ? zoom.fit.w : zoom.fit.h;
    const way = speed * WHEEL_FLING.ms;
    const { steps } = wheelSteps(way, extent, zoom.current().s, 0, state().perPicture);
    const some = clamp(steps, -WHEEL_FLING.most, WHEEL_FLING.most);
    if (some) turnWheel(axis, some);
  }

  function finish(velocity: StagePoint | null) {
    const of = gesture;
    gesture = null;
    if (!of) return;
    const { mode, size, start, end, fingers, hasStopped, isOnPicture } = of;
    stopHolding();
    moves.endPinch();
    if (mode === 'pan' && velocity) moves.endPan(velocity);
    if (mode === 'pinch') zoom.pinched();
    const isTap = velocity !== null && mode === 'pending' && fingers === 1 && !hasStopped;
    if (of.isView) {
      if (isTap) moves.tap(of.at);
      return;
    }
    if (mode === 'press' && size) events().onHold('up', end, size);
    if (mode === 'press' || mode === 'held' || mode === 'drag') ring.hide();

    const isClick = isTap && isOnPicture;
    if (!isClick || !size || !state().enabled) sendPendingClick();
    if (!velocity || !size || !state().enabled) return;
    if (isClick) endTap(of, size);
    if (mode === 'held' && isOnPicture) events().onTap('right_click', start, size, events().onMark(start));
    if (mode === 'drag') events().onDrag(start, end, size, events().onMark(end));
    if (mode === 'scroll') flingWheel(of, velocity);
  }

  return {
    isActive: () => gesture !== null,

    start(at: StagePoint, fingers: number) {
      stopHolding();
      const { enabled, size } = state();
      const hasStopped = zoom.stopCoast();
      const { inside, ...point } = zoom.pointAt(at.x, at.y);
      const started: Gesture = {
        mode: 'pending',
        isView: !enabled,
        at,
        start: point,
        end: point,
        isOnPicture: inside,
        size,
        hasStopped,
        isSecond: false,
        fingers: Math.max(1, fingers),
        last: { x: 0, y: 0 },
        follows: false,
        axis: 'y',
        carry: 0,
        hasPlace: false,
      };
      gesture = started;
      if (!enabled) return sendPendingClick();
      started.isSecond =
        pendingClick !== null &&
        Date.now() - pendingClick.time <= SECOND_TAP.ms &&
        distance(at, pendingClick.at) <= SECOND_TAP.points;
      if (started.isSecond) clearTimeout(timers.click);
      else sendPendingClick();
      events().onPress();
      if (!inside || hasStopped) return;
      timers.hold = setTimeout(() => {
        if (gesture === started && started.mode === 'pending' && started.fingers === 1) rest(started);
      }, HOLD_MS);
    },

    move(fingers: readonly StagePoint[]) {
      const [one, other] = fingers;
      if (!gesture || !one) return;
      gesture.fingers = Math.max(gesture.fingers, fingers.length);
      const isBound = gesture.mode === 'drag' || gesture.mode === 'press' || gesture.mode === 'over';
      if (other && !isBound) return pinch(gesture, one, other);
      moves.endPinch();
      moveOne(gesture, one);
    },

    end(at: StagePoint, velocity: StagePoint) {
      if (!gesture) return;
      const [dx, dy] = [at.x - gesture.at.x, at.y - gesture.at.y];
      if (gesture.mode === 'pending' && Math.hypot(dx, dy) >= SWIPE_FROM) swipe(gesture, dx, dy);
      finish(velocity);
    },
    cancel: () => finish(null),

    loseHold() {
      if (gesture?.mode !== 'press') return;
      stopHolding();
      ring.hide();
      gesture.mode = 'over';
    },

    dispose() {
      gesture = null;
      pendingClick = null;
      stopHolding();
      clearTimeout(timers.click);
      moves.dispose();
    },
  };
}

export type StageGestures = ReturnType<typeof createStageGestures>;
