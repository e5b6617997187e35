const LEAVE_DISTANCE = 56;
const LEAVE_VELOCITY = 450;
const BACK_SAFETY_MS = 820;
const ENTER_SAFETY_MS = 900;

/** The strip at the left edge in which a swipe may begin. */
export const EDGE_WIDTH = 20;
/** Movement that decides between a swipe and anything else. */
export const SWIPE_SLOP = 8;

export type SlideMotion = 'leave' | 'enter' | 'snap';

/** Moves the page on the screen. Offset 0 is its place, the window's width is out of sight. */
type SlidePort = {
  /** Slides from where the page is; `onStop` is told whether it arrived. */
  start(motion: SlideMotion, onStop: (arrived: boolean) => void): void;
  /** Ends what is running. */
  stop(): void;
  set(offset: number): void;
};

type SlideOwner = {
  width(): number;
  nextFrame(step: () => void): void;
  onBack(): void;
  onEntered(): void;
  /** The page moves or is held: it casts its shadow. */
  onMoving(moving: boolean): void;
};

export const swipeLeaves = (distance: number, velocity: number) =>
  distance >= LEAVE_DISTANCE || (distance > 0 && velocity >= LEAVE_VELOCITY);

/** A page that follows the finger, slides out before it is left, and may slide in when it first shows. */
export function createSlidingPage(port: SlidePort, owner: SlideOwner) {
  /** Counts motions: an end that arrives late belongs to an older one and settles nothing. */
  let newest = 0;
  let leaving = 0;
  let dragging = false;
  let entering = false;
  let backSafety: ReturnType<typeof setTimeout> | undefined;
  let enterSafety: ReturnType<typeof setTimeout> | undefined;

  function completeEnter() {
    clearTimeout(enterSafety);
    if (!entering) return;
    entering = false;
    owner.onEntered();
  }

  function rest() {
    newest += 1;
    leaving = 0;
    clearTimeout(backSafety);
    port.stop();
    port.set(0);
    dragging = false;
    owner.onMoving(false);
    completeEnter();
  }

  function snapBack() {
    const mine = ++newest;
    dragging = false;
    port.start('snap', () => {
      if (mine !== newest) return;
      owner.onMoving(false);
      completeEnter();
    });
  }

  function leave() {
    if (leaving) return;
    const mine = ++newest;
    leaving = mine;
    clearTimeout(enterSafety);
    owner.onMoving(true);

    let left = false;
    const finish = () => {
      left = true;
      clearTimeout(backSafety);
      owner.onMoving(false);
      owner.onBack();
      owner.nextFrame(() => {
        if (mine === newest) port.set(0);
        if (leaving === mine) leaving = 0;
      });
    };

    clearTimeout(backSafety);
    backSafety = setTimeout(() => {
      if (mine !== newest) return;
      finish();
      port.stop();
    }, BACK_SAFETY_MS);
    port.start('leave', (arrived) => {
      if (left) return;
      if (arrived && mine === newest) finish();
      else if (leaving === mine) {
        clearTimeout(backSafety);
        leaving = 0;
      }
    });
  }

  function slideIn() {
    const mine = ++newest;
    port.start('enter', (arrived) => {
      if (mine !== newest) return;
      if (!arrived) port.set(0);
      owner.onMoving(false);
      completeEnter();
    });
  }

  return {
    leave,
    rest,
    slideIn,
    park() {
      newest += 1;
      port.stop();
      port.set(owner.width());
      owner.onMoving(true);
    },
    enter() {
      entering = true;
      owner.onMoving(true);
      clearTimeout(enterSafety);
      enterSafety = setTimeout(() => {
        if (entering && !leaving && !dragging) rest();
      }, ENTER_SAFETY_MS);
      owner.nextFrame(() => {
        if (entering && !leaving) slideIn();
      });
    },
    beginDrag() {
      // Whatever was under way is given up: its end says nothing any more.
      newest += 1;
      leaving = 0;
      clearTimeout(backSafety);
      port.stop();
      dragging = true;
      owner.onMoving(true);
    },
    drag(distance: number) {
      if (dragging) port.set(Math.max(0, distance));
    },
    endDrag(distance: number, velocity: number) {
      if (!dragging) return;
      dragging = false;
      if (swipeLeaves(distance, velocity)) leave();
      else snapBack();
    },
    cancelDrag() {
      if (dragging) snapBack();
    },
    dispose() {
      newest += 1;
      clearTimeout(backSafety);
      clearTimeout(enterSafety);
    },
  };
}
