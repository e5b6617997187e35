/*
 * Tests how browser control routes, merges and orders input, and when a touch starts a drag. The
 * fake socket and the fake HTTP call write to one list, so tests can check the route of events as
 * well as their order. Requests stay pending until a test answers them, and the socket counts as
 * drained when a test ends the drain, so input can be added at exact moments in between.
 */
import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import type { BrowserChannelListener } from './browserChannel';
import { createBrowserControl } from './browserControl';
import { type BrowserInputEvent, touchStartsDrag } from './inputEvents';

/**
 * Even with 0 ms, this lets pending promise callbacks run, so a queued request reaches `post`.
 */
const passTime = (ms = 0) => jest.advanceTimersByTimeAsync(ms);
const OK: BrowserState = { active: true };

let sent: (['socket', BrowserInputEvent] | ['request', readonly BrowserInputEvent[]])[];
let isReady: boolean;
let listener: BrowserChannelListener | null;
let endDrain: () => void;
const channel = {
  ready: () => isReady,
  // The control passes one event per call. The returned length is at least 1 after a push, which
  // counts as sent; 0 would make the control fall back to a request.
  send([event]: readonly BrowserInputEvent[]) {
    if (event) sent.push(['socket', event]);
    return sent.length;
  },
  drained: () => new Promise<void>((resolve) => (endDrain = resolve)),
  listen(next: BrowserChannelListener | null) {
    listener = next;
  },
  close: () => {},
};

let answers: ((reply: BrowserState | Error) => void)[];
const post = (events: readonly BrowserInputEvent[]) => {
  sent.push(['request', [...events]]);
  return new Promise<BrowserState>((resolve, reject) =>
    answers.push((reply) => (reply instanceof Error ? reject(reply) : resolve(reply))),
  );
};
/**
 * Settles the oldest pending request, then lets the control send what waited behind it. Without a
 * pending request, only the callbacks run.
 */
async function answer(reply: BrowserState | Error = OK) {
  answers.shift()?.(reply);
  await passTime();
}

const onState = jest.fn();
const onFailure = jest.fn();
let control: ReturnType<typeof createBrowserControl>;

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  [sent, answers, isReady, listener] = [[], [], true, null];
  control = createBrowserControl({ post, channel: () => channel, onState, onFailure });
});

const pointAt = (x: number, ms?: number) => ({ x, y: 5, ...(ms !== undefined && { ms }) });
const click = (x: number): BrowserInputEvent => ({ t: 'click', ...pointAt(x) });
const wheel = (dy: number, x = 1): BrowserInputEvent => ({ t: 'wheel', ...pointAt(x), dx: 0, dy });
const ENTER: BrowserInputEvent = { t: 'key', key: 'Enter' };

test('time and duration of a click are sent through the socket, but not in a request', async () => {
  control.input(click(1), { ms: 70, hold: 40 });
  isReady = false;
  control.input(click(2), { ms: 90, hold: 40 });
  await passTime();
  expect(sent).toEqual([
    ['socket', { t: 'click', ...pointAt(1), ms: 70, hold: 40 }],
    ['request', [click(2)]],
  ]);
});

test('input goes through requests until all waiting input was sent', async () => {
  isReady = false;
  control.input(ENTER);
  await passTime();
  isReady = true;
  // The socket is ready again, but the request with ENTER is still pending, so these clicks wait.
  // A batch holds 64 events, and click 65 opens another.
  for (let x = 1; x <= 65; x += 1) control.input(click(x));
  await answer();
  await answer();
  await answer();
  expect(sent.map(([route, events]) => [route, Array.isArray(events) && events.length])).toEqual([
    ['request', 1],
    ['request', 64],
    ['request', 1],
  ]);
  control.input(click(66));
  expect(sent.at(-1)?.[0]).toBe('socket');
});

test('wheel and move events are merged until the next frame or the next other event', async () => {
  for (const dy of [10, 20, 30]) control.input(wheel(dy));
  // The opposite direction can't be merged, so 10 + 20 + 30 goes out as 60 first. ENTER then
  // pushes out the waiting -5 before itself.
  control.input(wheel(-5));
  control.input(ENTER);
  expect(sent.map(([, event]) => event)).toMatchObject([{ dy: 60 }, { dy: -5 }, { t: 'key' }]);
  control.input({ t: 'move', ...pointAt(1) });
  control.input({ t: 'move', ...pointAt(2) });
  expect(sent).toHaveLength(3);
  await passTime(20);
  expect(sent.slice(3)).toMatchObject([['socket', { t: 'move', x: 2 }]]);
});

test('in requests, a drag keeps points of its path, while other moves are merged into the last one', async () => {
  isReady = false;
  control.input(ENTER);
  await passTime();
  for (const x of [1, 2, 3]) control.input({ t: 'move', ...pointAt(x, x) });
  control.input({ t: 'down', ...pointAt(10, 10) });
  // Here x equals the time. The move at 20 follows the press and is kept; 30, 40 and 50 come less
  // than 32 ms after it and replace it. 60 starts the next point, which ends up as 90, and 100
  // starts another.
  for (let ms = 20; ms <= 100; ms += 10) control.input({ t: 'move', ...pointAt(ms, ms) });
  control.input({ t: 'up', ...pointAt(100, 101) });
  await answer();
  const [, request] = sent;
  expect(request?.[1]).toMatchObject([
    { t: 'move', x: 3 },
    { t: 'down' },
    { t: 'move', x: 50 },
    { t: 'move', x: 90 },
    { t: 'move', x: 100 },
    { t: 'up' },
  ]);
});

test('a drag stays on its socket until that breaks, and its times never go backwards', async () => {
  control.input({ t: 'down', ...pointAt(1, 500) });
  // The command stays pending until the drain ends. Other input would now take a request, but the
  // drag keeps its socket.
  void control.run(async () => OK);
  await passTime();
  // 400 lies before the press at 500, so it is raised to 500.
  control.input({ t: 'move', ...pointAt(2, 400) });
  expect(sent.map(([route, event]) => [route, 'ms' in event && event.ms])).toEqual([
    ['socket', 500],
    ['socket', 500],
  ]);
  isReady = false;
  control.input({ t: 'move', ...pointAt(3, 600) });
  // The last move switched the drag to requests, so the release follows it there although the
  // socket is ready again. On the socket, it could overtake the move.
  isReady = true;
  control.input({ t: 'up', ...pointAt(3, 700) });
  endDrain();
  await passTime();
  expect(sent.at(-1)).toMatchObject(['request', [{ t: 'move' }, { t: 'up' }]]);
});

test('a command waits until earlier input was applied', async () => {
  const command = jest.fn(async () => ({ active: true, url: 'a' }));
  control.input(ENTER);
  const run = control.run(command);
  await passTime(100);
  expect(command).not.toHaveBeenCalled();
  endDrain();
  await run;
  expect(onState.mock.calls).toEqual([[{ active: true, url: 'a' }]]);
});

test.each<[string, BrowserState | Error, boolean]>([
  ['can’t be sent', new Error('Offline'), false],
  ['is refused', { active: true, accepted: false }, true],
  ['reaches a closed browser', {}, true],
  ['causes an error', { active: true, error: 'No page' }, true],
])('input that %s is reported, and later input is still sent', async (_, reply, isState) => {
  isReady = false;
  control.input(ENTER);
  await passTime();
  // Waits in the next batch. A failure drops only waiting text and keys, so this click is still
  // sent.
  control.input(click(1));
  await answer(reply);
  expect([onFailure.mock.calls, onState.mock.calls.length > 0]).toEqual([[['input']], isState]);
  expect(sent.at(-1)).toEqual(['request', [click(1)]]);
  const run = control.run(async () => ({ active: true, accepted: false }));
  const refused = expect(run).rejects.toThrow('not accepted');
  await answer();
  await refused;
  expect(onFailure).toHaveBeenLastCalledWith('command');
});

test('after a lost tap, waiting text is dropped up to the next tap', async () => {
  isReady = false;
  control.input(click(1));
  await passTime();
  control.input({ t: 'text', text: 'a' });
  control.input(click(2));
  control.input({ t: 'text', text: 'b' });
  // "a" was meant for the field of the lost first tap, while "b" belongs to the second tap, which
  // is still to be sent.
  await answer(new Error('Offline'));
  expect(sent.at(-1)).toEqual(['request', [click(2), { t: 'text', text: 'b' }]]);
});

test('refused and lost input is reported, except lost moves and wheel events', () => {
  // The control starts to listen to the channel with its first input; until then, `listener` is
  // null.
  control.input(ENTER);
  listener?.onState({ active: false }, []);
  listener?.onLost([wheel(1)]);
  expect(onFailure).toHaveBeenCalledTimes(1);
  listener?.onLost([wheel(1), { t: 'text', text: 'a' }]);
  expect(onFailure).toHaveBeenCalledTimes(2);
});

test('text typed right before dispose is still sent', async () => {
  isReady = false;
  control.input(ENTER);
  await passTime();
  control.input({ t: 'text', text: 'a' });
  const disposed = control.dispose();
  await answer();
  expect(sent.at(-1)).toEqual(['request', [{ t: 'text', text: 'a' }]]);
  await answer(new Error('Offline'));
  await disposed;
  expect(onFailure).not.toHaveBeenCalled();
});

test.each([
  ['the socket', true],
  ['a request', false],
])('dispose during a drag through %s releases the mouse button', async (_, ready) => {
  isReady = ready;
  control.input({ t: 'down', ...pointAt(1) });
  await passTime();
  control.input({ t: 'move', ...pointAt(2) });
  const disposed = control.dispose();
  // The request route needs three answers: for the press, the move and the release that `dispose`
  // adds. With the socket, nothing is pending and the calls have no effect.
  for (let answers = 0; answers < 3; answers += 1) await answer();
  await disposed;
  const up = expect.objectContaining({ t: 'up', y: 5 });
  expect(sent.at(-1)).toEqual(ready ? ['socket', up] : ['request', [up]]);
  const before = sent.length;
  control.input(ENTER);
  await control.run(async () => OK);
  expect([sent.length, onState.mock.calls, listener]).toEqual([before, [], null]);
});

test.each([
  ['sideways', { dx: 5, dy: 4 }, true],
  ['down', { dx: 4, dy: 4 }, false],
  ['on the edge of a slider', { x: 60, y: 40, dx: 0, dy: 9 }, true],
  ['with two fingers', { dx: 5, dy: 0, touches: 2 }, false],
])('whether a finger that moves %s drags: %s', (_, gesture, drags) => {
  // The first area spans x 10 to 60 and y 20 to 40, edges included, so (60, 40) is on it. The
  // second has no height and is ignored, or else it would contain (0, 0), where the other gestures
  // start.
  const areas = [[10, 20, 50, 20], [0]];
  expect(touchStartsDrag({ areas, x: 0, y: 0, ...gesture })).toBe(drags);
});
