import { markUserActive } from '../calm/holds';
import { atDoor, changeGate, type GateState, gate, newRun } from './gateState';
import { isSignInPage, switchUnsafeHere } from './routeRules';

const CAME_IN = 100_000;

test.each<[string, number, Partial<GateState>, boolean]>([
  ['too early, as the screen has just opened', 799, {}, false],
  ['just entered', 800, {}, true],
  ['entered some seconds ago', 11_999, {}, true],
  ['entered too long ago', 12_000, {}, false],
  ['launched by a link', 1000, { opensCertainPage: true }, false],
  ['launched by a link, but returned since', 1000, { opensCertainPage: true, isLaunchDoor: false }, true],
  ['followed a notification', 1000, { arrivedAt: CAME_IN }, false],
  ['a switch has begun', 1000, { switchStage: 'announced' }, false],
])('atDoor: %s', (_, after, state, expected) => {
  gate.set({ ...newRun(0), doorAt: CAME_IN, ...state });
  expect(atDoor(CAME_IN + after)).toBe(expected);
});

test('atDoor is false once the user has touched the screen', () => {
  gate.set({ ...newRun(0), doorAt: Date.now() - 1000 });
  expect(atDoor()).toBe(true);
  markUserActive();
  expect(atDoor()).toBe(false);
});

test('changeGate notifies listeners only of real changes', () => {
  let notifications = 0;
  const stop = gate.subscribe(() => {
    notifications += 1;
  });
  changeGate({ isUrgent: true });
  changeGate({ isUrgent: true });
  stop();
  expect(notifications).toBe(1);
});

test.each([
  ['/', true, true],
  ['/login', true, true],
  ['/login/help', false, false],
  ['/web', false, true],
  ['/browser/tab/2', false, true],
  ['/ssh-server', false, true],
  ['/webinar', false, false],
  ['/settings', false, false],
])('on %s, updates are hidden: %s; a switch is unsafe: %s', (path, notHere, unsafe) => {
  expect([isSignInPage(path), switchUnsafeHere(path)]).toEqual([notHere, unsafe]);
});
