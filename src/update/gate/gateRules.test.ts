import { markUserActive } from '../calm/holds';
import { atDoor, changeGate, type GateState, gate, newRun } from './gateState';
import { isSignInPage, switchUnsafeHere } from './routeRules';

const CAME_IN = 100_000;

test.each<[string, number, Partial<GateState>, boolean]>([
  ['the screen still settles', 799, {}, false],
  ['just in', 800, {}, true],
  ['still at the door', 11_999, {}, true],
  ['long since in', 12_000, {}, false],
  ['led here by a link', 1000, { openedForSomething: true }, false],
  ['led here once, and back since', 1000, { openedForSomething: true, isFirstDoor: false }, true],
  ['followed a notification', 1000, { arrivedAt: CAME_IN }, false],
  ['a new version comes', 1000, { switchStage: 'announced' }, false],
])('at the door: %s', (_, after, state, expected) => {
  gate.set({ ...newRun(0), doorAt: CAME_IN, ...state });
  expect(atDoor(CAME_IN + after)).toBe(expected);
});

test('who has touched something is no longer at the door', () => {
  gate.set({ ...newRun(0), doorAt: Date.now() - 1000 });
  expect(atDoor()).toBe(true);
  markUserActive();
  expect(atDoor()).toBe(false);
});

test('listeners of the gate hear of changes only', () => {
  let heard = 0;
  const stop = gate.subscribe(() => {
    heard += 1;
  });
  changeGate({ isUrgent: true });
  changeGate({ isUrgent: true });
  stop();
  expect(heard).toBe(1);
});

test.each([
  ['/', true, true],
  ['/login', true, true],
  ['/login/help', false, false],
  ['/web', false, true],
  ['/browser/tab/2', false, true],
  ['/webinar', false, false],
  ['/settings', false, false],
])('%s: no updates %s, no switch %s', (path, notHere, unsafe) => {
  expect([isSignInPage(path), switchUnsafeHere(path)]).toEqual([notHere, unsafe]);
});
