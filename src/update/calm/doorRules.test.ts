import { returnDoor, urgentCalm } from './doorRules';

const calm = {
  now: 11_000,
  frontAt: 10_000,
  lastInputAt: 10_000,
  active: true,
  signedIn: true,
  streamConnected: true,
  snapshotAt: 10_000,
  replyRunning: false,
  apiQuietMs: 500,
  lagMs: 80,
  settleMs: 800,
  heldMs: 0,
};
const behind = { snapshotAt: 9999 };

test.each<[string, Partial<typeof calm>, string]>([
  ['a calm moment', {}, 'go'],
  ['in the background again', { active: false }, 'leave'],
  ['the user has touched the screen', { lastInputAt: 10_001 }, 'leave'],
  ['too soon, though a reply runs', { now: 10_799, replyRunning: true }, 'wait'],
  ['a reply runs', { replyRunning: true }, 'leave'],
  ['not caught up, though a reply runs', { ...behind, replyRunning: true }, 'wait'],
  ['not caught up for too long', { ...behind, now: 18_000 }, 'leave'],
  ['signed out', { ...behind, signedIn: false }, 'go'],
  ['requests are running', { apiQuietMs: 499 }, 'wait'],
  ['requests are running for too long', { apiQuietMs: 499, now: 18_000 }, 'leave'],
  ['busy', { lagMs: 81 }, 'wait'],
])('after a long absence, %s: %s', (_, facts, answer) =>
  expect(returnDoor({ ...calm, ...facts })).toBe(answer),
);

test.each<[string, Partial<typeof calm>, boolean]>([
  ['a calm moment', { lagMs: 250 }, true],
  ['busy', { lagMs: 251 }, false],
  ['waiting for too long', { lagMs: 1000, apiQuietMs: 0, heldMs: 30_000 }, true],
  ['waiting for too long, but in the background', { active: false, heldMs: 30_000 }, false],
  ['not caught up', { ...behind, now: 24_999 }, false],
  ['not caught up for too long', { ...behind, now: 25_000 }, true],
])('an urgent version, %s: %s', (_, facts, answer) => expect(urgentCalm({ ...calm, ...facts })).toBe(answer));
