import type { StagePoint } from '@/computers/remote-picture/pictureMoves';
import { createZoom } from '@/computers/remote-picture/pictureZoom';
import { createPageGestures, type TouchedPage } from './pageGestures';

let events: string[] = [];
let page: TouchedPage;
let zoom: ReturnType<typeof createZoom> & { onPinchEnd(): void };
let gestures: ReturnType<typeof createPageGestures>;

/** A web page of 1280 × 800 pixels in a view of 400 × 700 points: one point covers 3.2 pixels. */
beforeEach(() => {
  jest.useFakeTimers();
  events = [];
  page = {
    key: 'a',
    width: 1280,
    height: 800,
    dragAreas: [[0, 0, 320, 160]],
    inControl: true,
    mayTouch: true,
  };
  zoom = Object.assign(createZoom({ show() {}, glide() {} }), {
    onPinchEnd: () => void events.push('pinched'),
  });
  Object.assign(zoom, {
    layout: { w: 400, h: 700 },
    fit: { w: 400, h: 250 },
    limits: { max: 8, readable: 3 },
  });
  const ring = { show: () => void events.push('ring'), move() {}, hide() {} };
  const tell = ({ t, ...at }: object & { t: string }) => {
    const { x, y, dx = 0, dy = 0 }: { x?: number; y?: number; dx?: number; dy?: number } = at;
    const way = dx || dy ? ` by ${Math.round(dx)},${Math.round(dy)}` : '';
    events.push(`${t} ${Math.round(x ?? 0)},${Math.round(y ?? 0)}${way}`);
  };
  gestures = createPageGestures(
    zoom,
    ring,
    () => page,
    () => ({
      onPress: () => true,
      onInput: tell,
      onLift: tell,
      onViewTap: () => events.push('view only'),
    }),
  );
});

const passTime = (ms: number) => jest.advanceTimersByTime(ms);
const STILL = { x: 0, y: 0 };
const MIDDLE = { x: 200, y: 350 };
const pointBeside = (dx: number, dy: number, from = MIDDLE) => ({ x: from.x + dx, y: from.y + dy });
function swipe(from: StagePoint, ...places: StagePoint[]) {
  gestures.start(from, 1);
  for (const place of places) gestures.move([place]);
  gestures.end(places.at(-1) ?? from, STILL);
}

test.each<[string, () => void, string[]]>([
  ['a tap clicks', () => swipe(MIDDLE), ['click 640,400']],
  ['a tap beside the page does nothing', () => swipe({ x: 200, y: 20 }), []],
  ['a tap that moves a little does nothing', () => swipe(MIDDLE, pointBeside(5, 5)), []],
  ['a swipe upwards scrolls down', () => swipe(MIDDLE, pointBeside(0, -10)), ['wheel 640,400 by 0,32']],
  [
    'a swipe sideways drags',
    () => swipe(MIDDLE, pointBeside(10, 0), pointBeside(999, 0)),
    ['ring', 'down 640,400', 'move 672,400', 'move 1280,400', 'up 1280,400'],
  ],
  [
    'a swipe in a drag area drags in any direction',
    () => swipe({ x: 50, y: 250 }, { x: 50, y: 260 }),
    ['ring', 'down 160,80', 'move 160,112', 'up 160,112'],
  ],
  [
    'a long press presses and releases the mouse button',
    () => {
      gestures.start(MIDDLE, 1);
      passTime(280);
      gestures.end(MIDDLE, STILL);
    },
    ['ring', 'down 640,400', 'up 640,400'],
  ],
  [
    'two fingers only zoom',
    () => {
      gestures.start(MIDDLE, 1);
      gestures.move([MIDDLE, pointBeside(100, 0)]);
      gestures.move([MIDDLE, pointBeside(200, 0)]);
      gestures.move([pointBeside(0, 50)]);
      gestures.end(pointBeside(0, 50), STILL);
      events.push(`${zoom.current().s}×`);
    },
    ['pinched', '2×'],
  ],
])('%s', (_, act, expected) => {
  act();
  expect(events).toEqual(expected);
});

test('a swipe pans a zoomed picture up to its edge, then scrolls the page', () => {
  zoom.place({ s: 4, tx: 0, ty: 150 });
  swipe(MIDDLE, pointBeside(0, -100));
  expect([events, zoom.current().ty]).toEqual([[], 50]);
  zoom.place({ s: 4, tx: 0, ty: -150 });
  swipe(MIDDLE, pointBeside(0, -100));
  expect(events).toEqual(['wheel 640,520 by 0,80']);
});

test('the tapped field stays visible above the keyboard, until the user moves the picture', () => {
  const openKeyboard = () => {
    zoom.layout = { w: 400, h: 300 };
    zoom.settle();
    return zoom.pointAt(200, 300).y;
  };
  zoom.place({ s: 4, tx: 0, ty: 0 });
  swipe({ x: 200, y: 650 });
  expect([zoom.current().ty, events]).toEqual([0, ['click 640,640']]);
  expect(openKeyboard()).toBeGreaterThan(0.8);

  zoom.layout = { w: 400, h: 700 };
  zoom.place({ s: 4, tx: 0, ty: 0 });
  swipe({ x: 200, y: 650 });
  swipe(MIDDLE, pointBeside(0, 50));
  expect(openKeyboard()).toBeLessThan(0.8);
});

test.each([
  ['another page has loaded', { key: 'b' }],
  ['the picture no longer matches the page', { mayTouch: false }],
])('a touch is ignored once %s, but a pressed mouse button is released', (_, change) => {
  gestures.start(MIDDLE, 1);
  page = { ...page, ...change };
  passTime(500);
  gestures.end(MIDDLE, STILL);
  expect(events).toEqual([]);

  page = { ...page, key: 'a', mayTouch: true };
  gestures.start(MIDDLE, 1);
  gestures.move([pointBeside(10, 0)]);
  page = { ...page, ...change };
  events = [];
  gestures.move([pointBeside(20, 0)]);
  gestures.end(pointBeside(20, 0), STILL);
  expect(events).toEqual(['up 672,400']);
});

test('without control, touches pan and zoom, and a tap explains that', () => {
  page = { ...page, inControl: false, mayTouch: false };
  zoom.place({ s: 2, tx: 0, ty: 0 });
  swipe(MIDDLE, pointBeside(-50, 0));
  expect(zoom.current().tx).toBe(-50);
  swipe(MIDDLE);
  swipe(MIDDLE);
  expect(zoom.current().s).toBe(1);
  passTime(300);
  expect(events).toEqual([]);
  swipe(MIDDLE);
  passTime(300);
  expect(events).toEqual(['view only']);
});
