/** How far a finger goes, in points from where it went down, until it is known what it wants. */
export type SwipeLimits = {
  /** Beyond one of these the swipe begins. */
  left?: number;
  right?: number;
  /** Beyond these it is something else. */
  notLeft?: number;
  upOrDown: number;
};

export type SideSwipes = {
  /** Of a swipe that would begin with this touch. */
  limitsOf: (touch: PointerEvent) => SwipeLimits | null;
  onStart: () => void;
  /** `way`: from where it began. */
  onMove: (way: number) => void;
  /** `speed`: in points a second. */
  onEnd: (way: number, speed: number) => void;
  onCancel: () => void;
};

type Finger = {
  readonly id: number;
  readonly down: { x: number; y: number };
  readonly limits: SwipeLimits;
  /** Where it was when the swipe began. */
  start: number | null;
  recent: readonly { x: number; at: number }[];
};

/** A finger that rests before it lets go doesn't fling. */
const FLING_MS = 100;

function intentOf({ left, right, notLeft, upOrDown }: SwipeLimits, x: number, y: number) {
  if (Math.abs(y) > upOrDown || (notLeft !== undefined && x < -notLeft)) return 'other';
  const isSwipe = (left !== undefined && x < -left) || (right !== undefined && x > right);
  return isSwipe ? 'swipe' : 'unknown';
}

function follow(finger: Finger, { clientX: x, timeStamp: at }: PointerEvent) {
  finger.recent = [...finger.recent.filter((place) => at - place.at < FLING_MS), { x, at }];
}

function speedOf({ recent }: Finger): number {
  const [first, last] = [recent[0], recent.at(-1)];
  return first && last && last.at > first.at ? (1000 * (last.x - first.x)) / (last.at - first.at) : 0;
}

/** Follows swipes to the side over an element. Gives how to stop. */
export function followSideSwipes(element: HTMLElement, swipes: SideSwipes): () => void {
  let finger: Finger | null = null;

  function drop() {
    const isSwiping = finger?.start != null;
    finger = null;
    if (isSwiping) swipes.onCancel();
  }
  const listeners = {
    pointerdown(touch: PointerEvent) {
      drop();
      // Two fingers want something else.
      const limits = touch.isPrimary && touch.button === 0 ? swipes.limitsOf(touch) : null;
      const down = { x: touch.clientX, y: touch.clientY };
      if (limits) finger = { id: touch.pointerId, down, limits, start: null, recent: [] };
    },
    pointermove(touch: PointerEvent) {
      if (finger?.id !== touch.pointerId) return;
      follow(finger, touch);
      if (finger.start === null) {
        const { down, limits } = finger;
        const intent = intentOf(limits, touch.clientX - down.x, touch.clientY - down.y);
        if (intent === 'other') drop();
        if (intent !== 'swipe') return;
        finger.start = touch.clientX;
        // Nothing that it passes over shall take it.
        element.setPointerCapture(touch.pointerId);
        swipes.onStart();
      }
      swipes.onMove(touch.clientX - finger.start);
    },
    pointerup(touch: PointerEvent) {
      if (finger?.id !== touch.pointerId) return;
      const { start } = finger;
      follow(finger, touch);
      const speed = speedOf(finger);
      finger = null;
      if (start !== null) swipes.onEnd(touch.clientX - start, speed);
    },
  };

  const watch = new AbortController();
  const { signal } = watch;
  element.addEventListener('pointerdown', listeners.pointerdown, { signal });
  element.addEventListener('pointermove', listeners.pointermove, { signal });
  element.addEventListener('pointerup', listeners.pointerup, { signal });
  element.addEventListener('pointercancel', drop, { signal });
  return () => {
    watch.abort();
    drop();
  };
}
