/*
 * Runs `createSlidingPage` against a fake port and owner, without a screen. `pageOnScreen` keeps
 * the one running animation and records what the page reports, and a test ends that animation with
 * `arrive` or leaves it hanging. Fake timers drive both the page's own timeouts and the 16 ms
 * frames, so time passes only when a test advances it.
 */
import { createSlidingPage, type SlideMotion } from './edgeSwipe';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

function pageOnScreen() {
  let running: { motion: SlideMotion; onStop: (arrived: boolean) => void } | null = null;
  const seen = { offset: 0, moving: false, backs: 0, entered: 0 };
  // `running` is emptied before the callback runs, because a callback may call `set`, which stops
  // the animation again.
  const stop = (arrived: boolean) => {
    const stopped = running;
    running = null;
    stopped?.onStop(arrived);
  };
  const page = createSlidingPage(
    {
      start(motion, onStop) {
        stop(false);
        running = { motion, onStop };
      },
      stop: () => stop(false),
      set(offset) {
        stop(false);
        seen.offset = offset;
      },
    },
    {
      width: () => 390,
      nextFrame: (step) => setTimeout(step, 16),
      onBack: () => {
        seen.backs += 1;
      },
      onEntered: () => {
        seen.entered += 1;
      },
      onMoving: (moving) => {
        seen.moving = moving;
      },
    },
  );
  return {
    page,
    seen,
    motion: () => running?.motion ?? null,
    // Puts the page where its animation would have ended, then reports the end: 390 for a leave, 0
    // otherwise.
    arrive: () => {
      seen.offset = running?.motion === 'leave' ? 390 : 0;
      stop(true);
    },
  };
}

// 56 is exactly the leave distance, which is enough. 10 leaves only because 500 exceeds the leave
// velocity of 450, and -10 fails despite that speed because the distance must be positive.
test.each([
  ['far and slow', 'leave', 56, 0],
  ['short and slow', 'snap', 40, 100],
  ['short and fast', 'leave', 10, 500],
  ['fast to the left', 'snap', -10, 500],
])('a swipe %s ends with: %s', (_, motion, distance, velocity) => {
  const { page, motion: running } = pageOnScreen();
  page.beginDrag();
  page.drag(distance);
  page.endDrag(distance, velocity);
  expect(running()).toBe(motion);
});

test('leaving twice goes back once', () => {
  const { page, seen, arrive } = pageOnScreen();
  page.leave();
  page.leave();
  arrive();
  jest.runAllTimers();
  expect(seen).toEqual({ offset: 0, moving: false, backs: 1, entered: 0 });
});

// The timeout fires at 820 ms. The second `leave` comes before the next frame, while the page
// still counts as leaving, so it is ignored.
test('if the animation never reports its end, the page still goes back, once', () => {
  const { page, seen } = pageOnScreen();
  page.leave();
  jest.advanceTimersByTime(819);
  expect(seen.backs).toBe(0);
  jest.advanceTimersByTime(1);
  page.leave();
  jest.runAllTimers();
  expect(seen.backs).toBe(1);
});

test('a drag stops the page while it is leaving', () => {
  const { page, seen, motion, arrive } = pageOnScreen();
  page.leave();
  page.beginDrag();
  page.drag(30);
  jest.advanceTimersByTime(2000);
  expect(seen).toMatchObject({ offset: 30, moving: true, backs: 0 });
  page.cancelDrag();
  expect(motion()).toBe('snap');
  arrive();
  expect(seen).toMatchObject({ offset: 0, moving: false, backs: 0 });
});

test.each([
  ['arrives', (on: ReturnType<typeof pageOnScreen>) => on.arrive()],
  ['never reports its end', () => jest.advanceTimersByTime(900)],
  [
    'is cut short because the page was switched off',
    (on: ReturnType<typeof pageOnScreen>) => on.page.resetPosition(),
  ],
])('entering is reported once when the slide %s', (_, end) => {
  const on = pageOnScreen();
  on.page.moveOffScreen();
  on.page.enter();
  jest.advanceTimersByTime(16);
  expect(on.motion()).toBe('enter');
  end(on);
  jest.runAllTimers();
  expect(on.seen).toEqual({ offset: 0, moving: false, backs: 0, entered: 1 });
});
