/*
 * Tests the computer-use store together with the hand-off store, by feeding in stream events and
 * reading the result through the hooks. The tests share chat 'a' and begin with turn 'first'
 * running. Both stores live at module level, so they are reset after each test.
 */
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

/**
 * Sends one step through the real event reader. The defaults describe step 'c' on the screen of
 * 'mac', and a test overrides only what matters to it.
 */
const receiveFrame = (fields: object = {}, messageId?: string) => {
  const given = { type: 'computer_frame', tool: 'computer_use', call_id: 'c', device_id: 'mac', ...fields };
  const event = readStreamEvent(given);
  if (event) act(() => receiveComputerUseEvent('a', event, messageId));
};
/**
 * The width is a string, yet the picture must still count as 200 wide: the drag test expects 100 /
 * 200 = 0.5.
 */
const pictured = { image: PICTURE, width: '200', height: 100 };
const reply = (steps: string[], cut: { steers?: SteerPoint[]; segmentOf?: string } = {}) => ({
  id: 'reply',
  ...cut,
  tools: steps.map((step) => ({ id: step, name: 'computer_use', status: 'completed' as const })),
});
/**
 * Renders the hook anew on each call, so it returns the store's current state. The default reply
 * owns steps 'c' and 'd' and therefore shows a panel that contains either.
 */
const shownPanel = (shownBy = reply(['c', 'd'])) =>
  renderHook(() => useComputerUse('a', shownBy)).result.current;

beforeEach(() => {
  // These timers also hold Date.now still, so reports get the same time until a test advances the
  // clock.
  jest.useFakeTimers();
  act(() => startComputerUseTurn('a', 'first'));
});
// The reset doesn't touch the activity store. A turn left there as streaming could revive 'first'
// in a later test.
afterEach(() => {
  act(resetComputerUsePanels);
  patchActivity('a', { phase: 'idle' });
});

// An old picture is carried over only if both device and source match. The row with the web
// address also switches the source, so no old picture can stand in for the rejected one.
test.each([
  ['stays if the next step on the same screen has none', {}, PICTURE],
  ['disappears with a step on another computer', { device_id: 'pc' }, undefined],
  ['disappears with a step in the browser', { source: 'browser' }, undefined],
  [
    'with a web address is never loaded',
    { image: 'https://a.example/b.png', width: 1, height: 1, source: 'browser' },
    undefined,
  ],
  ['is replaced by a newer one', { ...pictured, image: `${PICTURE}1` }, `${PICTURE}1`],
])('a screenshot %s', (_, next, expected) => {
  receiveFrame(pictured);
  receiveFrame(next);
  expect(shownPanel().panel?.screenshot?.image).toBe(expected);
});

// The whole result is searched, because the picture is held twice: in the frame and in the
// screenshot.
test('screenshots are deleted when the turn ends', () => {
  receiveFrame(pictured);
  act(() => finishComputerUse('a'));
  expect(JSON.stringify(shownPanel())).not.toContain(PICTURE);
});

test('steps after the end of a turn count only if the server still reports the turn as running', () => {
  receiveFrame();
  act(() => finishComputerUse('a'));
  receiveFrame({ call_id: 'late' });
  expect(shownPanel()).toMatchObject({ isActive: false, panel: { callIds: ['c'] } });

  // The reported root message equals the stored turn id, so the next step revives the turn and is
  // added to the existing panel.
  patchActivity('a', { phase: 'streaming', rootUserMessageId: 'first' });
  receiveFrame({ call_id: 'late' });
  expect(shownPanel()).toMatchObject({ isActive: true, panel: { callIds: ['c', 'late'] } });
});

// The old panel stays but is inactive, since its turn id no longer matches. The first step of
// 'second' starts an empty list of ids, so 'c' is gone.
test('a new turn ends the work of the previous one, and replaces it with its first step', () => {
  receiveFrame();
  act(() => startComputerUseTurn('a', 'second'));
  expect(shownPanel()).toMatchObject({ isActive: false, panel: { callIds: ['c'] } });
  receiveFrame({ call_id: 'd' });
  expect(shownPanel()).toMatchObject({ isActive: true, panel: { callIds: ['d'] } });
});

// Turn 'again' overwrites the stored id, so going back to 'first' counts as a new turn and needs
// no report from the server.
test('a turn that starts again after another one shows its work again', () => {
  receiveFrame();
  act(() => finishComputerUse('a'));
  act(() => startComputerUseTurn('a', 'again'));
  act(() => startComputerUseTurn('a', 'first'));
  receiveFrame({ call_id: 'd' });
  expect(shownPanel()).toMatchObject({ isActive: true, panel: { frame: { call_id: 'd' } } });
});

// Both parts have the same id. The later one has steers, so a matching message id isn't enough to
// show the panel there; it needs a computer step of its own.
test('a reply split by a steered message shows the computer once, in the part with the newest step', () => {
  const before = reply(['c'], { segmentOf: 'reply' });
  const after = (...steps: string[]) =>
    reply(steps, { steers: [{ client_message_id: 'm', text_offset: 9 }] });
  const shown = (...pieces: (typeof before)[]) => pieces.map((piece) => shownPanel(piece).panel !== null);
  receiveFrame({}, 'reply');
  expect(shown(before, after())).toEqual([true, false]);
  receiveFrame({ call_id: 'd' }, 'reply');
  expect(shown(before, after('d'))).toEqual([false, true]);
});

// The drag ends at (100, 25) in a picture of 200 by 100, which gives 0.5 and 0.25. The 'type' step
// has coordinates too but must not move the pointer.
test('lastComputerPointer returns where the assistant clicked or dragged last', () => {
  receiveFrame({ ...pictured, action: 'drag', x: 0, y: 0, x2: 100, y2: 25 });
  receiveFrame({ action: 'type', x: 1, y: 1 });
  expect(lastComputerPointer('a', 'mac', 'screen')).toMatchObject({ x: 0.5, y: 0.25 });
  expect(lastComputerPointer('a', 'pc', 'screen')).toBeNull();
  expect(lastComputerPointer('a', 'mac', 'browser')).toBeNull();
});

// The later report from the transcript names 'pc', so 'mac' stops waiting. In the last step, the
// status 'working' outranks the action 'handoff'.
test('the newest report decides whether a computer waits for the user', () => {
  const handoff = () => renderHook(() => useLocalHandoff('a', 'mac')).result.current;
  receiveFrame({ action: 'handoff', reason: 'The code' });
  expect(handoff()).toMatchObject({ id: 'c', reason: 'The code' });

  jest.advanceTimersByTime(1);
  act(() => showLocalHandoff('a', { id: 'e', device_id: 'pc', computer: '', reason: '' }));
  expect(handoff()).toBeNull();
  jest.advanceTimersByTime(1);
  receiveFrame({ action: 'handoff', status: 'working' });
  expect(handoff()).toBeNull();
});

// The age must be below 15,000 ms, so the request is gone at exactly 15,000. Reading doesn't use
// it up, which allows the second check.
test('the message that the user is done expires after 15 seconds', () => {
  askHandoffDone('a', 'mac');
  jest.advanceTimersByTime(14_999);
  expect(handoffDoneAsk('a')).toBe('mac');
  jest.advanceTimersByTime(1);
  expect(handoffDoneAsk('a')).toBe('');
});
