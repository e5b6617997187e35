/*
 * Runs `togglePlace` on a table of cases. Each case lists its title, the toggled place, the stored
 * choice, the chosen computer's id, the place where the chat runs and the expected result.
 */
import type { AllowedPlaces } from '../run-location/runLocationRules';
import { togglePlace } from './togglePlace';

/**
 * Makes one device per character: "ab" gives devices with the ids "a" and "b", in that order.
 */
const devices = (ids: string) => [...ids].map((device_id) => ({ device_id }));

// "a" and "b" are online, "x" and "y" offline.
test.each<[string, string, AllowedPlaces, string, string, ReturnType<typeof togglePlace>]>([
  [
    'ticking a computer beside the cloud computer leaves the chat on the cloud computer',
    'a',
    { allowed: [], cloud: true },
    '',
    'cloud',
    { allowed: ['a'], cloud: true, runsOn: 'cloud' },
  ],
  [
    'unticking the cloud computer moves the chat to the first ticked computer',
    'cloud',
    { allowed: ['b', 'a'], cloud: true },
    '',
    'cloud',
    { allowed: ['a', 'b'], cloud: false, runsOn: 'a' },
  ],
  [
    'unticking the last computer ticks the cloud computer',
    'a',
    { allowed: ['a', 'x'], cloud: false },
    'a',
    'a',
    { allowed: ['x'], cloud: true, runsOn: 'cloud' },
  ],
  [
    '"all" becomes a list, which includes offline computers',
    'a',
    { allowed: 'all', cloud: false },
    'b',
    'b',
    { allowed: ['b', 'x', 'y'], cloud: false, runsOn: 'b' },
  ],
  [
    'if the user had not decided before, the chosen computer stays allowed although it is offline',
    'a',
    { allowed: null, cloud: null },
    'x',
    'cloud',
    { allowed: ['b', 'x'], cloud: true, runsOn: 'cloud' },
  ],
])('%s', (_, toggled, allowed, chosenId, runPlace, expected) => {
  // Every case shares the same four computers, so only the choice and the places differ.
  const chat = { allowed, online: devices('ab'), offline: devices('xy'), chosenId, runPlace };
  // `toEqual` also checks the order of `allowed`: the stored `['b', 'a']` must come back as `['a',
  // 'b']`, the order of the online list.
  expect(togglePlace(toggled, chat)).toEqual(expected);
});
