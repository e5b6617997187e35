const LEAVE_DISTANCE = 56;
const LEAVE_VELOCITY = 450;
const BACK_SAFETY_MS = 820;
const ENTER_SAFETY_MS = 900;

export const EDGE_WIDTH = 20;
export const SWIPE_SLOP = 8;

export type SlideMotion = 'leave' | 'enter' | 'snap';

/** Moves the page on screen. At offset 0 the page is in place; at the window's width it is off screen. */
type SlidePort = {
  /** Starts an animation from the current offset. `onStop` receives false if the animation was interrupted. */
  start(motion: SlideMotion, onStop: (arrived: boolean) => void): void;
  stop(): void;
  set(offset: number): void;
};

type SlideOwner = {
  width(): number;
  nextFrame(step: () => void): void;
  onBack(): void;
  onEntered(): void;
  onMoving(moving: boolean): void;
};

export const swipeLeaves = (distance: number, velocity: number) =>
  distance >= LEAVE_DISTANCE || (distance > 0 && velocity >= LEAVE_VELOCITY);

export function createSlidingPage(port: SlidePort, owner: SlideOwner) {
  /** Number of the newest animation. The ends of older animations are ignored. */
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
