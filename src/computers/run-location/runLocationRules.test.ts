/*
 * Checks the pure rules that decide where a chat may run, where it must move and what the picker
 * offers. The rules get plain lists of computers and permissions, so no cache or storage is
 * involved. Many cases differ only in whether a computer is online or whether the user has
 * decided, which is what `cloud: null` stands for.
 */
import {
  type AllowedPlaces,
  allowedPlaces,
  CLOUD,
  isTicked,
  nextRunLocation,
  runPlaces,
} from './runLocationRules';

/**
 * Ids are always lower-case and only the name keeps its case: `B` gives the id `b`, online, and
 * `a` gives the id `a`, offline.
 */
const computers = (...ids: string[]) =>
  ids.map((id) => ({ device_id: id.toLowerCase(), name: id, online: id === id.toUpperCase() }));

// Computers with capital letters are online.
test.each<[string, AllowedPlaces, string[], string, string | null]>([
  [
    'without a chosen computer, an online one is used',
    { allowed: ['a', 'b'], cloud: false },
    ['a', 'B'],
    '',
    'b',
  ],
  [
    'an offline computer is replaced by an online one',
    { allowed: ['a', 'b'], cloud: false },
    ['a', 'B'],
    'a',
    'b',
  ],
  [
    'the only allowed computer stays, although it is offline',
    { allowed: ['a'], cloud: false },
    ['a', 'C'],
    'a',
    null,
  ],
  [
    'the only allowed computer is used, although it is offline',
    { allowed: ['a'], cloud: false },
    ['a', 'C'],
    'c',
    'a',
  ],
  [
    'without an allowed computer, the cloud computer is used',
    { allowed: [], cloud: false },
    ['A'],
    'a',
    CLOUD,
  ],
  [
    'a chat that is already on the cloud computer stays there',
    { allowed: [], cloud: false },
    ['A'],
    '',
    null,
  ],
  [
    'a removed computer is replaced by the cloud computer',
    { allowed: ['x'], cloud: false },
    ['A'],
    'x',
    CLOUD,
  ],
  ['if the cloud computer is allowed, it is used', { allowed: 'all', cloud: true }, ['A'], 'a', CLOUD],
  ['without a decision of the user, the chat stays', { allowed: ['a'], cloud: null }, ['A', 'B'], 'b', null],
])('%s', (_, allowed, listed, chosenId, expected) => {
  const next = nextRunLocation(allowed, computers(...listed), chosenId);
  // A move to a computer is compared by its id; null means that the chat stays.
  expect(typeof next === 'string' || next === null ? next : next.device_id).toBe(expected);
});

test('a chat’s own choice overrides the account’s default; older choices don’t mention the cloud computer', () => {
  const account = { allowed: ['a'], cloud: false };
  expect(allowedPlaces({ allowed: null }, account)).toEqual(account);
  // An empty list is still a choice of the chat's own, so the account's `cloud: false` isn't taken
  // over and the cloud computer stays undecided.
  expect(allowedPlaces({ allowed: [] }, account)).toEqual({ allowed: [], cloud: null });
  expect(allowedPlaces({ cloud: true }, account)).toEqual({ allowed: ['a'], cloud: true });
  const onlyA = { allowed: ['a'], cloud: false };
  // An offline computer still counts as one the chat can use, so `a` keeps the cloud computer
  // forbidden. With no computers listed, it becomes allowed, or the chat could run nowhere.
  expect([computers('a'), []].map((devices) => allowedPlaces(onlyA, { devices }).cloud)).toEqual([
    false,
    true,
  ]);
});

// An offline chosen computer counts as running in the cloud, so choosing `c` while undecided gives
// the same places as choosing nothing. If nothing that is ticked is online, the cloud computer is
// the fallback, even with `cloud: false`.
test.each<[string, AllowedPlaces, string, string[]]>([
  ['decided, cloud computer first', { allowed: ['b'], cloud: true }, '', ['cloud', 'b']],
  ['decided, chosen computer first', { allowed: 'all', cloud: false }, 'b', ['b', 'a']],
  ['undecided, nothing chosen', { allowed: null, cloud: null }, '', ['cloud', 'a', 'b']],
  ['undecided, a computer chosen', { allowed: null, cloud: null }, 'b', ['b']],
  ['undecided, the chosen computer offline', { allowed: null, cloud: null }, 'c', ['cloud', 'a', 'b']],
  ['no allowed computer online', { allowed: ['c'], cloud: false }, 'c', ['cloud']],
])('places of a chat: %s', (_, allowed, chosenId, keys) => {
  // Listed as B before A, while the expected keys have `a` first, so the order doesn't simply
  // follow the input.
  const devices = computers('B', 'A', 'c');
  const computer = chosenId ? { device_id: chosenId, name: chosenId } : null;
  expect(runPlaces(allowed, devices, computer, 'en').map(({ key }) => key)).toEqual(keys);
});

test('while the user hasn’t decided, all computers are ticked only if the chat runs on the cloud computer', () => {
  const undecided: AllowedPlaces = { allowed: null, cloud: null };
  expect([
    isTicked('a', undecided, CLOUD),
    isTicked('a', undecided, 'b'),
    isTicked(CLOUD, undecided, 'b'),
  ]).toEqual([true, false, false]);
});
