import { act, renderHook } from '@testing-library/react-native';
import { patchActivity } from '@/conversations/activity/activityStore';
import type { SteerPoint } from '@/conversations/reply/steerPoints';
import { readStreamEvent } from '@/conversations/reply/streamEvents';
import {
  finishComputerUse,
  lastComputerPointer,
  receiveComputerUseEvent,
  resetComputerUsePanels,
  startComputerUseTurn,
  useComputerUse,
} from './computerUseStore';
import { askHandoffDone, handoffDoneAsk, showLocalHandoff, useLocalHandoff } from './handoffStore';

const PICTURE = 'data:image/png;base64,AA==';

const frame = (fields: object = {}, messageId?: string) => {
  const given = { type: 'computer_frame', tool: 'computer_use', call_id: 'c', device_id: 'mac', ...fields };
  const event = readStreamEvent(given);
  if (event) act(() => receiveComputerUseEvent('a', event, messageId));
};
const pictured = { image: PICTURE, width: '200', height: 100 };
const reply = (steps: string[], cut: { steers?: SteerPoint[]; segmentOf?: string } = {}) => ({
  id: 'reply',
  ...cut,
  tools: steps.map((step) => ({ id: step, name: 'computer_use', status: 'completed' as const })),
});
const panel = (shownBy = reply(['c', 'd'])) => renderHook(() => useComputerUse('a', shownBy)).result.current;

beforeEach(() => {
  jest.useFakeTimers();
  act(() => startComputerUseTurn('a', 'first'));
});
afterEach(() => {
  act(resetComputerUsePanels);
  patchActivity('a', { phase: 'idle' });
});

test.each([
  ['stays while the computer is the same', {}, PICTURE],
  ['goes with its computer', { device_id: 'pc' }, undefined],
  ['goes with its screen', { source: 'browser' }, undefined],
  [
    'is never loaded from elsewhere',
    { image: 'https://a.example/b.png', width: 1, height: 1, source: 'browser' },
    undefined,
  ],
  ['gives way to a newer one', { ...pictured, image: `${PICTURE}1` }, `${PICTURE}1`],
])('a picture %s', (_, next, expected) => {
  frame(pictured);
  frame(next);
  expect(panel().panel?.screenshot?.image).toBe(expected);
});

test('no picture of a screen is kept once the work there has ended', () => {
  frame(pictured);
  act(() => finishComputerUse('a'));
  expect(JSON.stringify(panel())).not.toContain(PICTURE);
});

test('what comes after the end of a turn is shown only while that turn still runs', () => {
  frame();
  act(() => finishComputerUse('a'));
  frame({ call_id: 'late' });
  expect(panel()).toMatchObject({ isActive: false, panel: { callIds: ['c'] } });

  patchActivity('a', { phase: 'streaming', rootUserMessageId: 'first' });
  frame({ call_id: 'late' });
  expect(panel()).toMatchObject({ isActive: true, panel: { callIds: ['c', 'late'] } });
});

test('a new turn ends the work of the last one, and then takes its place', () => {
  frame();
  act(() => startComputerUseTurn('a', 'second'));
  expect(panel()).toMatchObject({ isActive: false, panel: { callIds: ['c'] } });
  frame({ call_id: 'd' });
  expect(panel()).toMatchObject({ isActive: true, panel: { callIds: ['d'] } });
});

test('a turn that is asked for again shows its work again', () => {
  frame();
  act(() => finishComputerUse('a'));
  act(() => startComputerUseTurn('a', 'again'));
  act(() => startComputerUseTurn('a', 'first'));
  frame({ call_id: 'd' });
  expect(panel()).toMatchObject({ isActive: true, panel: { frame: { call_id: 'd' } } });
});

test('a reply that was cut by a message shows the work once, at its newest step', () => {
  const before = reply(['c'], { segmentOf: 'reply' });
  const after = (...steps: string[]) =>
    reply(steps, { steers: [{ client_message_id: 'm', text_offset: 9 }] });
  const shown = (...pieces: (typeof before)[]) => pieces.map((piece) => panel(piece).panel !== null);
  frame({}, 'reply');
  expect(shown(before, after())).toEqual([true, false]);
  frame({ call_id: 'd' }, 'reply');
  expect(shown(before, after('d'))).toEqual([false, true]);
});

test('who takes over begins where the assistant pointed last', () => {
  frame({ ...pictured, action: 'drag', x: 0, y: 0, x2: 100, y2: 25 });
  frame({ action: 'type', x: 1, y: 1 });
  expect(lastComputerPointer('a', 'mac', 'screen')).toMatchObject({ x: 0.5, y: 0.25 });
  expect(lastComputerPointer('a', 'pc', 'screen')).toBeNull();
  expect(lastComputerPointer('a', 'mac', 'browser')).toBeNull();
});

test('a computer’s page knows what the newest word on it is', () => {
  const handoff = () => renderHook(() => useLocalHandoff('a', 'mac')).result.current;
  frame({ action: 'handoff', reason: 'The code' });
  expect(handoff()).toMatchObject({ id: 'c', reason: 'The code' });

  jest.advanceTimersByTime(1);
  act(() => showLocalHandoff('a', { id: 'e', device_id: 'pc', computer: '', reason: '' }));
  expect(handoff()).toBeNull();
  jest.advanceTimersByTime(1);
  frame({ action: 'handoff', status: 'working' });
  expect(handoff()).toBeNull();
});

test('a word for the assistant counts for a moment', () => {
  askHandoffDone('a', 'mac');
  jest.advanceTimersByTime(14_999);
  expect(handoffDoneAsk('a')).toBe('mac');
  jest.advanceTimersByTime(1);
  expect(handoffDoneAsk('a')).toBe('');
});
