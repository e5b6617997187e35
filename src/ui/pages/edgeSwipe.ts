// In points, and points per second.
const LEAVE_DISTANCE = 56;
const LEAVE_VELOCITY = 450;
// An animation may never report its end. After these times, the page has left or arrived anyway.
const LEAVE_TIMEOUT_MS = 820;
const ENTER_TIMEOUT_MS = 900;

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

/** The states of a page that slides in, follows a swipe, and slides out when the user goes back. */
export function createSlidingPage(port: SlidePort, owner: SlideOwner) {
  /** Number of the newest animation. The ends of older animations are ignored. */
  let latestAnimation = 0;
  /** 0 while the page isn't leaving. */
  let leavingAnimation = 0;
  let isDragging = false;
  let isEntering = false;
  let leaveTimeout: ReturnType<typeof setTimeout> | undefined;
  let enterTimeout: ReturnType<typeof setTimeout> | undefined;

  function completeEnter() {
    clearTimeout(enterTimeout);
    if (!isEntering) return;
    isEntering = false;
    owner.onEntered();
  }

  function resetPosition() {
    latestAnimation += 1;
    leavingAnimation = 0;
    clearTimeout(leaveTimeout);
    port.stop();
    port.set(0);
    isDragging = false;
    owner.onMoving(false);
    completeEnter();
  }

  function snapBack() {
    const animation = ++latestAnimation;
    isDragging = false;
    port.start('snap', () => {
      if (animation !== latestAnimation) return;
      owner.onMoving(false);
      completeEnter();
    });
  }

  function leave() {
    if (leavingAnimation) return;
    const animation = ++latestAnimation;
    leavingAnimation = animation;
    clearTimeout(enterTimeout);
    owner.onMoving(true);

    let hasLeft = false;
    const finish = () => {
      hasLeft = true;
      clearTimeout(leaveTimeout);
      owner.onMoving(false);
      owner.onBack();
      owner.nextFrame(() => {
        if (animation === latestAnimation) port.set(0);
        if (leavingAnimation === animation) leavingAnimation = 0;
      });
    };

    clearTimeout(leaveTimeout);
    leaveTimeout = setTimeout(() => {
      if (animation !== latestAnimation) return;
      finish();
      port.stop();
    }, LEAVE_TIMEOUT_MS);
    port.start('leave', (arrived) => {
      if (hasLeft) return;
      if (arrived && animation === latestAnimation) finish();
      else if (leavingAnimation === animation) {
        clearTimeout(leaveTimeout);
        leavingAnimation = 0;
      }
    });
  }

  function slideIn() {
    const animation = ++latestAnimation;
    port.start('enter', (arrived) => {
      if (animation !== latestAnimation) return;
      if (!arrived) port.set(0);
      owner.onMoving(false);
      completeEnter();
    });
  }

  return {
    leave,
    resetPosition,
    slideIn,
    /** For new content in a page that is already mounted: it waits off screen until `slideIn`. */
    moveOffScreen() {
      latestAnimation += 1;
      port.stop();
      port.set(owner.width());
      owner.onMoving(true);
    },
    /** Slides the page in when it is mounted. */
    enter() {
      isEntering = true;
      owner.onMoving(true);
      clearTimeout(enterTimeout);
      enterTimeout = setTimeout(() => {
        if (isEntering && !leavingAnimation && !isDragging) resetPosition();
      }, ENTER_TIMEOUT_MS);
      owner.nextFrame(() => {
        if (isEntering && !leavingAnimation) slideIn();
      });
    },
    beginDrag() {
      latestAnimation += 1;
      leavingAnimation = 0;
      clearTimeout(leaveTimeout);
      port.stop();
      isDragging = true;
      owner.onMoving(true);
    },
    drag(distance: number) {
      if (isDragging) port.set(Math.max(0, distance));
    },
    endDrag(distance: number, velocity: number) {
      if (!isDragging) return;
      isDragging = false;
      if (swipeLeaves(distance, velocity)) leave();
      else snapBack();
    },
    cancelDrag() {
      if (isDragging) snapBack();
    },
    dispose() {
      latestAnimation += 1;
      clearTimeout(leaveTimeout);
      clearTimeout(enterTimeout);
    },
  };
}
