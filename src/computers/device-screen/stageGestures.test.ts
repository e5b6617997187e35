import type { StagePoint } from '../remote-picture/pictureMoves';
import { createZoom } from '../remote-picture/pictureZoom';
import { createStageGestures, type StageGestures, type StageState } from './stageGestures';

const size = { width: 1280, height: 800 };
let events: string[] = [];
let ring = 'none';
let state: StageState;
let gestures: StageGestures;
let zoom: ReturnType<typeof createZoom> & { onPinchEnd(): void };

const inPercent = ({ x, y }: StagePoint) => `${Math.round(x * 100)},${Math.round(y * 100)}`;

/** A picture of 400 × 500 points in an area of 400 × 700. */
beforeEach(() => {
  jest.useFakeTimers();
  [events, ring] = [[], 'none'];
  state = { enabled: true, size, canHold: false, wheelStepsPerPicture: 10 };
  const view = { show() {}, glide() {} };
  zoom = Object.assign(createZoom(view), { onPinchEnd: () => void events.push('pinched') });
  Object.assign(zoom, {
    layout: { w: 400, h: 700 },
    fit: { w: 400, h: 500 },
    limits: { max: 8, readable: 3 },
  });
  gestures = createStageGestures(
    zoom,
    {
      show(_, finger) {
        ring = finger;
      },
      move() {},
      hide() {
        ring = 'none';
      },
    },
    () => state,
    () => ({
      onPress() {},
      onWarm() {},
      onMark: () => 1,
      onTapPending() {},
      onTap: (action, point) => events.push(`${action} ${inPercent(point)}`),
      onDrag: (from, to) => events.push(`drag ${inPercent(from)} to ${inPercent(to)}`),
      onScroll: (point, _, dx, dy) =>
        events.push(`scroll ${dx},${dy}${point ? ` at ${inPercent(point)}` : ''}`),
      onSwipe() {},
      onViewTap: () => events.push('view only'),
      onHold: (phase, point) => events.push(`${phase} ${inPercent(point)}`),
    }),
  );
});

const passTime = (ms: number) => jest.advanceTimersByTime(ms);
const MIDDLE = { x: 200, y: 350 };
const besideMiddle = (dx: number, dy: number) => ({ x: MIDDLE.x + dx, y: MIDDLE.y + dy });
const STILL = { x: 0, y: 0 };
const touch = (place = MIDDLE) => gestures.start(place, 1);
const drag = (...places: StagePoint[]) => {
  for (const place of places) gestures.move([place]);
};
const lift = (place = MIDDLE, speed = STILL) => gestures.end(place, speed);
const tap = (place = MIDDLE) => {
  touch(place);
  lift(place);
};

test.each<[string, boolean, () => void, string[]]>([
  ['a tap clicks once no second tap can follow', false, tap, ['click 50,50']],
  [
    'a second tap nearby makes a double click at the first point',
    false,
    () => {
      tap();
      passTime(200);
      tap(besideMiddle(10, 0));
    },
    ['double_click 50,50'],
  ],
  [
    'taps far apart are two clicks',
    false,
    () => {
      tap();
      passTime(100);
      tap(besideMiddle(40, 0));
    },
    ['click 50,50', 'click 60,50'],
  ],
  ['a tap beside the picture does nothing', false, () => tap({ x: 200, y: 50 }), []],
  [
    'a long press right-clicks',
    false,
    () => {
      touch();
      passTime(450);
      expect(ring).toBe('resting');
      lift();
      expect(ring).toBe('none');
    },
    ['right_click 50,50'],
  ],
  [
    'a long press that moves drags',
    false,
    () => {
      touch();
      passTime(450);
      drag(besideMiddle(20, 0), besideMiddle(999, 0));
      lift(besideMiddle(999, 0));
    },
    ['drag 50,50 to 100,50'],
  ],
  [
    'if the computer supports it, the mouse button is held during the drag',
    true,
    () => {
      touch();
      passTime(450);
      drag(besideMiddle(20, 0), besideMiddle(40, 0));
      passTime(80);
      lift(besideMiddle(40, 0));
    },
    ['down 50,50', 'move 60,50', 'up 60,50'],
  ],
  [
    'after a longer press without moving, the mouse button goes down and is kept down',
    true,
    () => {
      touch();
      passTime(1100);
      expect(ring).toBe('pressing');
      passTime(2500);
      gestures.cancel();
    },
    ['down 50,50', 'move 50,50', 'up 50,50'],
  ],
  [
    'a swipe over a picture that can’t be panned scrolls, and a fast one scrolls on',
    false,
    () => {
      touch();
      drag(besideMiddle(0, 8), besideMiddle(0, 58), besideMiddle(0, 108));
      lift(besideMiddle(0, 108), { x: 0, y: 2 });
    },
    ['scroll 0,-1 at 50,50', 'scroll 0,-1', 'scroll 0,-10'],
  ],
])('%s', (_, canHold, act, expected) => {
  state = { ...state, canHold };
  act();
  passTime(300);
  expect(events).toEqual(expected);
});

test('a button that the computer has released isn’t released again', () => {
  state = { ...state, canHold: true };
  touch();
  passTime(1100);
  gestures.loseHold();
  expect(ring).toBe('none');
  lift();
  expect(events).toEqual(['down 50,50']);
});

test('two fingers zoom, and the finger that stays does nothing more', () => {
  tap();
  touch(besideMiddle(-50, 0));
  gestures.move([besideMiddle(-50, 0), besideMiddle(50, 0)]);
  gestures.move([besideMiddle(-100, 50), besideMiddle(100, 50)]);
  expect(zoom.current()).toEqual({ s: 2, tx: 0, ty: 50 });
  drag(besideMiddle(-100, 400));
  lift(besideMiddle(-100, 400));
  expect(zoom.current().s).toBe(2);
  expect(events).toEqual(['click 50,50', 'pinched']);
});

test('a swipe pans a zoomed picture up to its edge, then scrolls', () => {
  zoom.place({ s: 2, tx: 0, ty: 0 });
  touch();
  drag(besideMiddle(20, 0), besideMiddle(400, 0));
  lift(besideMiddle(400, 0), { x: 1, y: 0 });
  expect(zoom.current().tx).toBe(200);
  touch();
  drag(besideMiddle(20, 0), besideMiddle(120, 0));
  expect(events).toEqual(['scroll -1,0 at 25,50']);
});

test('without control, touches pan and zoom, and a tap explains that', () => {
  state = { ...state, enabled: false };
  zoom.place({ s: 1, tx: 0, ty: 0 });
  tap(besideMiddle(100, 0));
  passTime(100);
  tap(besideMiddle(100, 0));
  // The tapped point stays under the finger.
  expect(zoom.current()).toMatchObject({ s: 3, tx: -200 });
  passTime(1000);
  expect(events).toEqual([]);
  tap();
  passTime(280);
  expect(events).toEqual(['view only']);
});

test('a touch during which control ends does nothing', () => {
  touch();
  state = { ...state, enabled: false };
  gestures.cancel();
  lift();
  passTime(1000);
  expect(events).toEqual([]);
});
