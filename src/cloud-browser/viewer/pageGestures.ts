import type { FingerRingControls } from '@/computers/remote-picture/FingerRing';
import { createPictureMoves, type StagePoint, type StageZoom } from '@/computers/remote-picture/pictureMoves';
import type { StageTouches } from '@/computers/remote-picture/useStageTouches';
import { clamp } from '@/lib/clamp';
import { ImpactFeedbackStyle, impactAsync } from '@/platform/screen/haptics';
import { inputClock } from '../control/inputClock';
import {
  type BrowserInputEvent,
  isOnDragArea,
  type PagePoint,
  touchStartsDrag,
} from '../control/inputEvents';

/** A finger that doesn't move for this long begins to drag. */
const REST_AFTER_MS = 280;
const MOVE_DISTANCE = 6;
/** Longest time for which the mouse button is down during a click. */
const MAX_CLICK_MS = 150;

export type TouchedPage = {
  /** Changes when another web page loads. A touch that began on the previous one is ignored. */
  readonly key: string;
  readonly width: number;
  readonly height: number;
  /** Draggable areas of the page, such as sliders. Each is [left, top, width, height]. */
  readonly dragAreas: readonly (readonly number[])[];
  /** If false, touches only pan and zoom the picture. */
  readonly inControl: boolean;
  /** False while the picture doesn't match the page yet, so that a tap could hit something else. */
  readonly mayTouch: boolean;
};

export type PageTouchEvents = {
  /** Returns false if the touch served another purpose, such as closing the keyboard. */
  onPress(): boolean;
  /** `ms` is the time of a click, and `hold` for how many milliseconds the finger was down. */
  onInput(event: BrowserInputEvent, click?: { ms: number; hold: number }): void;
  /** Releases the mouse button, so this event must always be sent. */
  onLift(event: BrowserInputEvent): void;
  /** A tap by a user who isn't in control. */
  onViewTap(): void;
};
type Mode = 'pending' | 'drag' | 'pan' | 'scroll' | 'pinch';

type Gesture = {
  mode: Mode;
  readonly page: TouchedPage;
  /** Where the first finger touched, measured on the stage and on the web page. */
  readonly at: StagePoint;
  readonly start: PagePoint;
  /** Pixels of the web page per point of the stage. */
  readonly scale: PagePoint;
  readonly isOnPicture: boolean;
  /** The touch stopped a picture that was still moving after a swipe. */
  readonly hasStoppedFling: boolean;
  readonly startedAt: number;
  /** The largest number of fingers so far. */
  fingers: number;
  /** How far the finger had moved from `at` at the previous event. */
  lastTravel: StagePoint;
};

/** Turns touches on the picture of a web page into mouse input, or into panning and zooming. */
export function createPageGestures(
  zoom: StageZoom,
  ring: FingerRingControls,
  page: () => TouchedPage,
  events: () => PageTouchEvents,
): StageTouches & { dispose(): void } {
  const moves = createPictureMoves(zoom, () => events().onViewTap());
  let active: Gesture | null = null;
  let restTimer: ReturnType<typeof setTimeout> | undefined;

  const canStillTouch = ({ page: startPage }: Gesture) => {
    const now = page();
    return now.mayTouch && now.key === startPage.key;
  };

  const currentPoint = ({ page: { width, height }, start, scale, lastTravel }: Gesture): PagePoint => ({
    x: clamp(start.x + lastTravel.x * scale.x, 0, width),
    y: clamp(start.y + lastTravel.y * scale.y, 0, height),
  });

  function startDrag(gesture: Gesture, at: StagePoint) {
    gesture.mode = 'drag';
    ring.show(at, 'resting');
    events().onInput({ t: 'down', ...gesture.start, ms: inputClock() });
  }

  function beginMove(gesture: Gesture, travel: StagePoint, at: StagePoint) {
    clearTimeout(restTimer);
    const { page: startPage, start, fingers, isOnPicture } = gesture;
    const areas = startPage.dragAreas;
    if (!startPage.inControl || (!isOnDragArea(areas, start) && zoom.canPan(travel.x, travel.y))) {
      gesture.mode = 'pan';
      // The picture no longer has to keep the tapped point in view.
      zoom.hold(null);
      return;
    }
    const drags = touchStartsDrag({ areas, ...start, dx: travel.x, dy: travel.y, touches: fingers });
    if (isOnPicture && drags) startDrag(gesture, at);
    else gesture.mode = 'scroll';
  }

  function moveOneFinger(gesture: Gesture, at: StagePoint) {
    const travel = { x: at.x - gesture.at.x, y: at.y - gesture.at.y };
    if (gesture.mode === 'pending') {
      if (Math.max(Math.abs(travel.x), Math.abs(travel.y)) < MOVE_DISTANCE) return;
      beginMove(gesture, travel, at);
    }
    const step = { x: travel.x - gesture.lastTravel.x, y: travel.y - gesture.lastTravel.y };
    gesture.lastTravel = travel;
    if (gesture.mode === 'pan') moves.shift(step.x, step.y);
    if (gesture.mode === 'scroll' && (step.x || step.y)) {
      const [dx, dy] = [-step.x * gesture.scale.x, -step.y * gesture.scale.y];
      events().onInput({ t: 'wheel', ...gesture.start, dx, dy });
    }
    if (gesture.mode === 'drag') {
      ring.move(at);
      events().onInput({ t: 'move', ...currentPoint(gesture), ms: inputClock() });
    }
  }

  /** Without a velocity, the touch is cancelled: it neither clicks nor lets the picture glide on. */
  function finish(velocity: StagePoint | null) {
    const gesture = active;
    active = null;
    if (!gesture) return;
    clearTimeout(restTimer);
    moves.endPinch();
    const { mode, at, start, fingers, isOnPicture, hasStoppedFling, startedAt } = gesture;
    if (mode === 'pinch') zoom.onPinchEnd();
    if (mode === 'pan' && velocity) moves.endPan(velocity);
    if (mode === 'drag') {
      ring.hide();
      events().onLift({ t: 'up', ...currentPoint(gesture), ms: inputClock() });
    }
    if (mode !== 'pending' || !velocity || fingers > 1 || hasStoppedFling) return;
    if (!gesture.page.inControl) return moves.tap(at);
    if (!isOnPicture || !canStillTouch(gesture)) return;
    const ms = inputClock();
    const hold = clamp(Math.round(ms - startedAt), 0, MAX_CLICK_MS);
    events().onInput({ t: 'click', ...start }, { ms, hold });
    // The tap may open the keyboard, which would cover the tapped field.
    const { width, height } = gesture.page;
    zoom.hold({ x: start.x / width, y: start.y / height }, { reveal: false });
  }

  return {
    isActive: () => active !== null,

    start(at, fingers) {
      clearTimeout(restTimer);
      const hasStoppedFling = zoom.stopCoast();
      const startPage = page();
      if (startPage.inControl && !events().onPress()) return;
      const { inside, x, y } = zoom.pointAt(at.x, at.y);
      const { width, height } = startPage;
      const { s } = zoom.current();
      const gesture: Gesture = {
        mode: 'pending',
        page: startPage,
        at,
        start: { x: clamp(x, 0, 1) * width, y: clamp(y, 0, 1) * height },
        scale: { x: width / (zoom.fit.w * s), y: height / (zoom.fit.h * s) },
        isOnPicture: inside,
        hasStoppedFling,
        startedAt: inputClock(),
        fingers: Math.max(1, fingers),
        lastTravel: { x: 0, y: 0 },
      };
      active = gesture;
      if (!startPage.inControl || !inside || hasStoppedFling) return;
      restTimer = setTimeout(() => {
        const isResting = active === gesture && gesture.mode === 'pending' && gesture.fingers === 1;
        if (!isResting || !canStillTouch(gesture)) return;
        void impactAsync(ImpactFeedbackStyle.Light);
        startDrag(gesture, at);
      }, REST_AFTER_MS);
    },

    move(fingers) {
      const [one, other] = fingers;
      if (!active || !one) return;
      if (active.page.inControl && !canStillTouch(active)) return finish(null);
      active.fingers = Math.max(active.fingers, fingers.length);
      if (other && active.mode !== 'drag') {
        clearTimeout(restTimer);
        active.mode = 'pinch';
        zoom.hold(null);
        return moves.pinch(one, other);
      }
      moves.endPinch();
      moveOneFinger(active, one);
    },

    end(at, velocity) {
      if (!active) return;
      const hasMoved = Math.hypot(at.x - active.at.x, at.y - active.at.y) >= MOVE_DISTANCE;
      // A swipe can be so quick that the finger is lifted before any move is reported. That is no click.
      finish(active.mode === 'pending' && hasMoved ? null : velocity);
    },
    cancel: () => finish(null),

    dispose() {
      finish(null);
      moves.dispose();
    },
  };
}
