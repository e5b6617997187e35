import {
  type AllowedPlaces,
  allowedPlaces,
  CLOUD,
  isTicked,
  nextRunLocation,
  runPlaces,
} from './runLocationRules';

const computers = (...ids: string[]) =>
  ids.map((id) => ({ device_id: id.toLowerCase(), name: id, online: id === id.toUpperCase() }));

// Computers with capital letters are online.
test.each<[string, AllowedPlaces, string[], string, string | null]>([
  ['an online computer takes over', { allowed: ['a', 'b'], cloud: false }, ['a', 'B'], '', 'b'],
  ['also from one that is offline', { allowed: ['a', 'b'], cloud: false }, ['a', 'B'], 'a', 'b'],
  ['the only one stays, though offline', { allowed: ['a'], cloud: false }, ['a', 'C'], 'a', null],
  ['and is waited for', { allowed: ['a'], cloud: false }, ['a', 'C'], 'c', 'a'],
  ['nothing allowed leaves the cloud', { allowed: [], cloud: false }, ['A'], 'a', CLOUD],
  ['where it may be already', { allowed: [], cloud: false }, ['A'], '', null],
  ['a removed computer', { allowed: ['x'], cloud: false }, ['A'], 'x', CLOUD],
  ['the cloud comes first', { allowed: 'all', cloud: true }, ['A'], 'a', CLOUD],
  ['nobody has decided', { allowed: ['a'], cloud: null }, ['A', 'B'], 'b', null],
])('%s', (_, may, listed, chosen, next) => {
  const to = nextRunLocation(may, computers(...listed), chosen);
  expect(typeof to === 'string' || to === null ? to : to.device_id).toBe(next);
});

test('the choice of a chat stands before that of the account, and an old one says nothing of the cloud', () => {
  const account = { allowed: ['a'], cloud: false };
  expect(allowedPlaces({ allowed: null }, account)).toEqual(account);
  expect(allowedPlaces({ allowed: [] }, account)).toEqual({ allowed: [], cloud: null });
  expect(allowedPlaces({ cloud: true }, account)).toEqual({ allowed: ['a'], cloud: true });
  const onlyA = { allowed: ['a'], cloud: false };
  expect([computers('a'), []].map((devices) => allowedPlaces(onlyA, { devices }).cloud)).toEqual([
    false,
    true,
  ]);
});

test.each<[string, AllowedPlaces, string, string[]]>([
  ['decided: the cloud first', { allowed: ['b'], cloud: true }, '', ['cloud', 'b']],
  ['decided: the chosen computer first', { allowed: 'all', cloud: false }, 'b', ['b', 'a']],
  ['open, nothing chosen', { allowed: null, cloud: null }, '', ['cloud', 'a', 'b']],
  ['open, a computer chosen', { allowed: null, cloud: null }, 'b', ['b']],
  ['open, the chosen one is offline', { allowed: null, cloud: null }, 'c', ['cloud', 'a', 'b']],
  ['nothing left', { allowed: ['c'], cloud: false }, 'c', ['cloud']],
])('places of a chat, %s', (_, may, chosen, keys) => {
  const devices = computers('B', 'A', 'c');
  const computer = chosen ? { device_id: chosen, name: chosen } : null;
  expect(runPlaces(may, devices, computer, 'en').map(({ key }) => key)).toEqual(keys);
});

test('an open choice ticks every computer only while the cloud works', () => {
  const open: AllowedPlaces = { allowed: null, cloud: null };
  expect([isTicked('a', open, CLOUD), isTicked('a', open, 'b'), isTicked(CLOUD, open, 'b')]).toEqual([
    true,
    false,
    false,
  ]);
});
