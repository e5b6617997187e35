import { faultsOf } from '@test/faultsOf';
import { createDrawer } from './drawerMachine';
import { opensAfterDrag, springTowards, widthOfDrawer } from './drawerMotion';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

function drawerOnScreen() {
  const seen = { position: 0, taps: 0, end: () => {}, target: null as 0 | 1 | null };
  const drawer = createDrawer(
    {
      start(target, _, onEnd) {
        seen.target = target;
        seen.end = () => {
          seen.position = target;
          onEnd();
        };
      },
      stop: () => seen.position,
      set: (position) => {
        seen.position = position;
      },
    },
    {
      width: () => 300,
      now: () => Date.now(),
      dismissKeyboard: () => {},
      vibrate: () => {
        seen.taps += 1;
      },
    },
  );
  return { drawer, seen };
}

test.each([
  [360, 295],
  [414, 339],
  [500, 340],
])('a window %i wide has a drawer of %i', (window, width) => expect(widthOfDrawer(window)).toBe(width));

test.each([
  [0.5, 0, true],
  [0.42, 0, false],
  [0.1, 401, true],
  [0.9, -401, false],
  [0.3, 400, false],
])('released at %f with velocity %i it opens: %s', (position, velocity, opens) =>
  expect(opensAfterDrag(position, velocity)).toBe(opens),
);

test.each([
  [1 as const, -900, 0],
  [1 as const, 600, 2],
  [0 as const, -9000, -4],
  [0 as const, Number.NaN, 0],
])('settling to %i with %f points a second starts at %f widths', (target, velocity, start) =>
  expect(springTowards(target, velocity, 300)).toMatchObject({
    velocity: Math.abs(start) === 0 ? expect.closeTo(0) : start,
  }),
);

test('a swipe that interrupts the opening goes on from where the drawer is', () => {
  const { drawer, seen } = drawerOnScreen();
  drawer.open();
  const lostEnd = seen.end;
  seen.position = 0.5;

  drawer.beginDrag();
  drawer.drag(-60);
  expect(seen.position).toBeCloseTo(0.3);

  seen.position = 0.3;
  drawer.endDrag(-60, 0);
  expect(seen.target).toBe(0);
  lostEnd();
  expect(drawer.store.get()).toMatchObject({ open: false, animating: true });
  seen.end();
  expect(drawer.store.get()).toMatchObject({ open: false, animating: false });
  expect(seen.position).toBe(0);
});

test('a swipe counts from where it began, also when the app hears of it late', () => {
  const { drawer, seen } = drawerOnScreen();
  seen.position = 0.3;
  drawer.beginDrag(0);
  drawer.endDrag(120, 0);
  expect(seen.position).toBeCloseTo(0.4);
  expect(seen.target).toBe(0);
});

test('an animation whose end is lost still arrives', () => {
  const { drawer, seen } = drawerOnScreen();
  drawer.open();
  jest.advanceTimersByTime(839);
  expect(drawer.store.get().animating).toBe(true);
  jest.advanceTimersByTime(1);
  expect(drawer.store.get()).toMatchObject({ open: true, animating: false });
  expect(seen.position).toBe(1);
});

test('docking in mid-drag shuts the drawer at once and leaves the drag without effect', () => {
  const { drawer, seen } = drawerOnScreen();
  drawer.beginDrag();
  drawer.drag(200);
  drawer.setDockable(true);
  drawer.drag(250);
  drawer.endDrag(250, 900);
  expect(seen.position).toBe(0);
  expect(drawer.store.get()).toMatchObject({ open: false, dragging: false, animating: false });

  drawer.press();
  drawer.open();
  expect(drawer.store.get().hidden).toBe(false);
});

test('revealing is told once for each opening, whoever throws', async () => {
  const { drawer, seen } = drawerOnScreen();
  let told = 0;
  drawer.onReveal(() => {
    throw new Error('a screen in trouble');
  });
  drawer.onReveal(() => {
    told += 1;
  });
  const faults = await faultsOf(() => {
    drawer.open();
    drawer.open();
  });
  expect([told, seen.taps, faults.length]).toEqual([1, 1, 1]);
});

test('after a press on back closed the drawer, the next one within two seconds may leave', () => {
  const { drawer } = drawerOnScreen();
  expect(drawer.closedByBackWithin(2000)).toBe(false);
  drawer.open();
  drawer.closeFromBack();
  jest.advanceTimersByTime(1999);
  expect(drawer.closedByBackWithin(2000)).toBe(true);
  jest.advanceTimersByTime(1);
  expect(drawer.closedByBackWithin(2000)).toBe(false);
});
