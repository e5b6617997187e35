import type { FingerRingControls } from '@/computers/remote-picture/FingerRing';
import { createPictureMoves, type StagePoint, type StageZoom } from '@/computers/remote-picture/pictureMoves';
import type { StageTouches } from '@/computers/remote-picture/useStageTouches';
import { clamp } from '@/lib/clamp';
import { ImpactFeedbackStyle, impactAsync } from '@/platform/screen/haptics';
import { inputClock } from '../control/inputClock';
import { type BrowserInputEvent, type PagePoint, touchStartsDrag } from '../control/inputEvents';

const HOLD_MS = 280;
const MOVED_FROM = 6;
const LONGEST_CLICK_MS = 150;

export type TouchedPage = {
  /** Changes when another web page loads. A touch that began on the previous one is ignored. */
  readonly key: string;
  readonly width: number;
  readonly height: number;
  /** Draggable areas of the page, such as sliders. Each is [left, top, width, height]. */
  readonly dragAreas: readonly (readonly number[])[];
  /** If false, touches only pan and zoom the picture. */
  readonly inControl: boolean;
  readonly mayTouch: boolean;
};

export type PageTouchEvents = {
  /** Returns false if the touch served another purpose, such as closing the keyboard. */
  onPress(): boolean;
  onInput(event: BrowserInputEvent, more?: { ms: number; hold: number }): void;
  /** Releases the mouse button, so this event must always be sent. */
  onLift(event: BrowserInputEvent): void;
  onViewTap(): void;
};

type Mode = 'pending' | 'drag' | 'pan' | 'scroll' | 'pinch';

type Gesture = {
  mode: Mode;
  readonly page: TouchedPage;
  readonly at: StagePoint;
  readonly start: PagePoint;
  readonly scale: PagePoint;
  readonly isOnPicture: boolean;
  /** The touch stopped a picture that was still moving after a swipe. */
  readonly hasStopped: boolean;
  readonly startedAt: number;
  fingers: number;
  last: StagePoint;
};

export function createPageGestures(
  zoom: StageZoom,
  ring: FingerRingControls,
  page: () => TouchedPage,
  events: () => PageTouchEvents,
): StageTouches & { dispose(): void } {
  const moves = createPictureMoves(zoom, () => events().onViewTap());
  let gesture: Gesture | null = null;
  let holdTimer: ReturnType<typeof setTimeout> | undefined;

  const isStillThere = ({ page: begun }: Gesture) => {
    const now = page();
    return now.mayTouch && now.key === begun.key;
  };

  const pointOf = ({ page: { width, height }, start, scale, last }: Gesture): PagePoint => ({
    x: clamp(start.x + last.x * scale.x, 0, width),
    y: clamp(start.y + last.y * scale.y, 0, height),
  });

  function startDrag(of: Gesture, at: StagePoint) {
    of.mode = 'drag';
    ring.show(at, false);
    events().onInput({ t: 'down', ...of.start, ms: inputClock() });
  }

  function leavePlace(of: Gesture, way: StagePoint, at: StagePoint) {
    clearTimeout(holdTimer);
    const { page: begun, start, fingers, isOnPicture } = of;
    const areas = begun.dragAreas;
    const holdsArea = touchStartsDrag({ areas, ...start, dx: 0, dy: 0 });
    if (!begun.inControl || (!holdsArea && zoom.canPan(way.x, way.y))) {
      of.mode = 'pan';
      return;
    }
    const drags = touchStartsDrag({ areas, ...start, dx: way.x, dy: way.y, touches: fingers });
    if (isOnPicture && drags) startDrag(of, at);
    else of.mode = 'scroll';
  }

  function moveOne(of: Gesture, at: StagePoint) {
    const way = { x: at.x - of.at.x, y: at.y - of.at.y };
    if (of.mode === 'pending') {
      if (Math.max(Math.abs(way.x), Math.abs(way.y)) < MOVED_FROM) return;
      leavePlace(of, way, at);
    }
    const step = { x: way.x - of.last.x, y: way.y - of.last.y };
    of.last = way;
    if (of.mode === 'pan') moves.shift(step.x, step.y);
    if (of.mode === 'scroll' && (step.x || step.y)) {
      const [dx, dy] = [-step.x * of.scale.x, -step.y * of.scale.y];
      events().onInput({ t: 'wheel', ...of.start, dx, dy });
    }
    if (of.mode === 'drag') {
      ring.move(at);
      events().onInput({ t: 'move', ...pointOf(of), ms: inputClock() });
    }
  }

  function finish(velocity: StagePoint | null) {
    const of = gesture;
    gesture = null;
    if (!of) return;
    clearTimeout(holdTimer);
    moves.endPinch();
    const { mode, at, start, fingers, isOnPicture, hasStopped, startedAt } = of;
    if (mode === 'pinch') zoom.pinched();
    if (mode === 'pan' && velocity) moves.endPan(velocity);
    if (mode === 'drag') {
      ring.hide();
      events().onLift({ t: 'up', ...pointOf(of), ms: inputClock() });
    }
    if (mode !== 'pending' || !velocity || fingers > 1 || hasStopped) return;
    if (!of.page.inControl) return moves.tap(at);
    if (!isOnPicture || !isStillThere(of)) return;
    const ms = inputClock();
    const hold = clamp(Math.round(ms - startedAt), 0, LONGEST_CLICK_MS);
    events().onInput({ t: 'click', ...start }, { ms, hold });
  }

  return {
    isActive: () => gesture !== null,

    start(at, fingers) {
      clearTimeout(holdTimer);
      const hasStopped = zoom.stopCoast();
      const touched = page();
      if (touched.inControl && !events().onPress()) return;
      const { inside, x, y } = zoom.pointAt(at.x, at.y);
      const { width, height } = touched;
      const { s } = zoom.current();
      const started: Gesture = {
        mode: 'pending',
        page: touched,
        at,
        start: { x: clamp(x, 0, 1) * width, y: clamp(y, 0, 1) * height },
        scale: { x: width / (zoom.fit.w * s), y: height / (zoom.fit.h * s) },
        isOnPicture: inside,
        hasStopped,
        startedAt: inputClock(),
        fingers: Math.max(1, fingers),
        last: { x: 0, y: 0 },
      };
      gesture = started;
      if (!touched.inControl || !inside || hasStopped) return;
      holdTimer = setTimeout(() => {
        const isResting = gesture === started && started.mode === 'pending' && started.fingers === 1;
        if (!isResting || !isStillThere(started)) return;
        void impactAsync(ImpactFeedbackStyle.Light);
        startDrag(started, at);
      }, HOLD_MS);
    },

    move(fingers) {
      const [one, other] = fingers;
      if (!gesture || !one) return;
      if (gesture.page.inControl && !isStillThere(gesture)) return finish(null);
      gesture.fingers = Math.max(gesture.fingers, fingers.length);
      if (other && gesture.mode !== 'drag') {
        clearTimeout(holdTimer);
        gesture.mode = 'pinch';
        return moves.pinch(one, other);
      }
      moves.endPinch();
      moveOne(gesture, one);
    },

    end(at, velocity) {
      if (!gesture) return;
      const hasLeft = Math.hypot(at.x - gesture.at.x, at.y - gesture.at.y) >= MOVED_FROM;
      if (gesture.mode === 'pending' && hasLeft) return finish(null);
      finish(velocity);
    },
    cancel: () => finish(null),

    dispose() {
      finish(null);
      moves.dispose();
    },
  };
}
