import { failureText } from './controlFailureText';
import { type DeviceControlOp, queueOp, wheelSteps } from './controlQueue';
import { createDeviceControl, type DeviceControl, type DeviceControlOptions } from './deviceControl';
import { type DeviceScreenAction, type DeviceScreenReply, screenBody, toPixels } from './screenActions';

const size = { width: 1280, height: 800 };
const point = { x: 0.5, y: 0.5 };
const click: DeviceControlOp = { kind: 'click', action: 'click', point, size, mark: 1 };
const holdOp = (kind: 'press' | 'move' | 'lift', x = 0.5): DeviceControlOp => ({
  kind,
  point: { x, y: 0.5 },
  size,
});

const LEASE: DeviceScreenReply = { ok: true, control_session_id: 'lease', width: 2560, height: 1600 };
const refused = (code: string, status = 409): DeviceScreenReply => ({ ok: false, code, status });

let requests: string[] = [];
let reported: string[] = [];
let answers: Partial<
  Record<DeviceScreenAction['action'], (DeviceScreenReply | Promise<DeviceScreenReply>)[]>
> = {};
let control: DeviceControl;

const nameOf = (body: DeviceScreenAction) =>
  'x' in body && body.x !== undefined ? `${body.action} ${body.x}` : body.action;

function openControl(more: Partial<DeviceControlOptions> = {}) {
  return createDeviceControl({
    key: 'user:mac',
    async send(body) {
      requests.push(nameOf(body));
      return answers[body.action]?.shift() ?? (body.action === 'prepare' ? LEASE : { ok: true });
    },
    idleMs: () => 45_000,
    onPhase: (phase) => reported.push(phase),
    onFailure: (failure) => reported.push(failureText(failure)),
    onSettled: ({ kind }, wasApplied) => reported.push(`${kind} ${wasApplied ? 'done' : 'lost'}`),
    ...more,
  });
}
const passTime = (ms = 0) => jest.advanceTimersByTimeAsync(ms);
async function sendInput(...ops: DeviceControlOp[]) {
  for (const op of ops) control.push(op);
  await passTime();
}

beforeEach(() => {
  jest.useFakeTimers();
  [requests, reported, answers] = [[], [], {}];
  control = openControl();
});
afterEach(async () => {
  control.dispose();
  await passTime(60_000);
});

test('input is sent in the computer’s own pixels, and control is released after some time without input', async () => {
  await sendInput(click, { kind: 'type', text: 'a' }, { kind: 'key', keys: 'Enter' });
  expect(requests).toEqual(['prepare', 'click 1280', 'type', 'key']);
  expect(reported).toEqual(['connecting', 'ready', 'click done', 'type done', 'key done']);
  await passTime(44_999);
  control.rescheduleIdle();
  await passTime(44_999);
  expect(control.holding()).toBe(true);
  await passTime(1);
  expect([control.holding(), requests.at(-1)]).toEqual([false, 'release']);
});

test('while the assistant finishes its action, control is requested again, but not for ever', async () => {
  answers.prepare = Array.from({ length: 7 }, () => refused('DEVICE_BUSY'));
  control.push(click);
  control.push(click);
  await passTime(6999);
  expect([requests.length, control.phase()]).toEqual([6, 'waiting']);
  await passTime(1);
  expect(requests).toHaveLength(7);
  expect(reported.slice(2)).toEqual([
    'idle',
    'AI is using this computer. Try again after the current action finishes.',
    'click lost',
    'click lost',
  ]);
});

test.each<[string, typeof answers, string[]]>([
  [
    'control that has expired is requested again',
    { click: [refused('SESSION_EXPIRED')] },
    ['prepare', 'click 1280'],
  ],
  [
    'the size of a changed screen is requested',
    {
      click: [refused('DISPLAY_CHANGED')],
      screenshot: [{ ok: true, width: 640, height: 400 }],
    },
    ['screenshot', 'click 320'],
  ],
  [
    'an older desktop app gets the older request',
    {
      click: [refused('DISPLAY_CHANGED')],
      screenshot: [refused('', 422), { ok: true, width: 640, height: 400 }],
    },
    ['screenshot', 'screenshot', 'click 320'],
  ],
])('%s, and the input is sent again', async (_, refusals, expected) => {
  answers = refusals;
  await sendInput(click);
  expect(requests.slice(2)).toEqual(expected);
  expect(reported.at(-1)).toBe('click done');
});

test('input for a screen of another shape is dropped', async () => {
  answers.prepare = [{ ...LEASE, width: 1920, height: 1080 }];
  answers.screenshot = [{ ok: true, width: 1920, height: 1080 }];
  await sendInput(click, click);
  expect(requests).toEqual(['prepare', 'screenshot']);
  expect(reported.slice(2)).toEqual(['The screen changed. Try again.', 'click lost', 'click lost']);
});

describe('a held mouse button', () => {
  test('isn’t pressed if the finger was lifted before control was granted', async () => {
    await sendInput(holdOp('press'), holdOp('lift'));
    expect(requests).toEqual(['prepare']);
  });

  test('is pressed even for a short touch, after a slow input', async () => {
    await sendInput(click);
    let answer = (_: DeviceScreenReply) => {};
    answers.click = [
      new Promise((resolve) => {
        answer = resolve;
      }),
    ];
    await sendInput(click, holdOp('press'), holdOp('move', 0.6), holdOp('lift', 0.75));
    answer({ ok: true });
    await passTime();
    expect(requests.slice(3)).toEqual(['mouse_down 1280', 'mouse_up 1920']);
  });

  test.each<[string, DeviceScreenReply, string[]]>([
    ['is released when it can’t be moved any further', refused('PROTECTED_WINDOW'), ['mouse_up 1280']],
    ['isn’t released again if the computer has released it', refused('HOLD_ENDED'), []],
    ['isn’t released after control has ended', refused('CONTROL_STOPPED'), []],
  ])('%s', async (_, reply, expected) => {
    answers.mouse_drag = [reply];
    await sendInput(holdOp('press'));
    await sendInput(holdOp('move', 0.6));
    expect(requests.slice(3)).toEqual(expected);
    expect(reported.at(-1)).toBe('move lost');
  });

  test('is released when the page closes, before control is requested again', async () => {
    await sendInput(holdOp('press'));
    let released = (_: DeviceScreenReply) => {};
    answers.release = [
      new Promise((resolve) => {
        released = resolve;
      }),
    ];
    reported = [];
    control.dispose();
    control = openControl();
    await sendInput(click);
    expect(requests.slice(2)).toEqual(['mouse_up 1280', 'release']);
    released({ ok: true });
    await passTime();
    expect(requests.slice(4)).toEqual(['prepare', 'click 1280']);
    expect(reported).toEqual(['connecting', 'ready', 'click done']);
  });
});

test('typed text is still sent after dispose, with the taps before it', async () => {
  await sendInput(click);
  const text = { kind: 'type', text: 'a' } as const;
  const elsewhere = { ...click, point: { x: 0.25, y: 0.5 } };
  for (const op of [text, elsewhere, text, click]) control.push(op);
  control.dispose();
  await passTime();
  expect(requests.slice(2)).toEqual(['type', 'click 640', 'type', 'release']);
});

test('text typed right before dispose still gets control and is sent', async () => {
  control.push({ kind: 'type', text: 'a' });
  control.dispose();
  await passTime();
  expect(requests).toEqual(['prepare', 'type', 'release']);
});

test('dispose ends the wait for control', async () => {
  answers.prepare = [refused('DEVICE_BUSY')];
  control.push(click);
  await passTime(100);
  control.dispose();
  reported = [];
  await passTime(10_000);
  expect([requests, reported]).toEqual([['prepare'], []]);
});

test('a full queue accepts only the release of the mouse button', async () => {
  answers.prepare = [refused('DEVICE_BUSY')];
  for (let count = 0; count < 42; count += 1) control.push(click);
  control.push(holdOp('lift'));
  expect(reported).toEqual(['connecting', 'click lost']);
});

const scroll = (dy: number, x?: number): DeviceControlOp => ({
  kind: 'scroll',
  dx: 0,
  dy,
  ...(x !== undefined && { point: { x, y: 0 }, size }),
});
const typeOp = (length: number): DeviceControlOp => ({ kind: 'type', text: 'a'.repeat(length) });

test.each<[string, DeviceControlOp[], DeviceControlOp[]]>([
  [
    'moves become the last one',
    [holdOp('move', 0.1), holdOp('move', 0.2), holdOp('lift', 0.3)],
    [holdOp('lift', 0.3)],
  ],
  ['wheel steps at one point are added up', [scroll(20, 1), scroll(20, 1), scroll(1.9)], [scroll(30, 1)]],
  ['wheel steps at another point are kept apart', [scroll(99), scroll(1, 1)], [scroll(30), scroll(1, 1)]],
  ['texts are joined up to a limit', [typeOp(1000), typeOp(1000), typeOp(1)], [typeOp(2000), typeOp(1)]],
  ['clicks are never merged', [click, click], [click, click]],
])('queued input is merged: %s', (_, ops, expected) =>
  expect(ops.reduce<readonly DeviceControlOp[]>(queueOp, [])).toEqual(expected),
);

test('wheelSteps converts a finger’s movement into whole steps and returns the remainder', () => {
  expect(wheelSteps(125, 500, 1)).toEqual({ steps: -2, carry: -0.5 });
  expect(wheelSteps(25, 500, 1, -0.5)).toEqual({ steps: -1, carry: 0 });
  expect(wheelSteps(125, 0, 1, 0.3)).toEqual({ steps: 0, carry: 0.3 });
});

test('points become pixels of the screen', () => {
  expect([1, Number.NaN, 0.5].map((x) => toPixels({ x, y: 0 }, { width: 1920, height: 1 }).x)).toEqual([
    1919, 0, 960,
  ]);
  const lease = { id: 'l', width: 2560, height: 1600 };
  expect(screenBody({ kind: 'drag', from: point, to: { x: 1, y: 1 }, size, mark: 1 }, lease)).toEqual({
    action: 'drag',
    x: 1280,
    y: 800,
    x2: 2559,
    y2: 1599,
    source_width: 2560,
    source_height: 1600,
  });
});
