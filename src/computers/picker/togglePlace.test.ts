import type { AllowedPlaces } from '../run-location/runLocationRules';
import { togglePlace } from './togglePlace';

const devices = (ids: string) => [...ids].map((device_id) => ({ device_id }));

// "a" and "b" are online, "x" and "y" offline.
test.each<[string, string, AllowedPlaces, string, string, ReturnType<typeof togglePlace>]>([
  [
    'beside the cloud, a computer changes nothing about where the chat runs',
    'a',
    { allowed: [], cloud: true },
    '',
    'cloud',
    { allowed: ['a'], cloud: true, runsOn: 'cloud' },
  ],
  [
    'without the cloud, the first computer takes over',
    'cloud',
    { allowed: ['b', 'a'], cloud: true },
    '',
    'cloud',
    { allowed: ['a', 'b'], cloud: false, runsOn: 'a' },
  ],
  [
    'the last tick leaves the cloud',
    'a',
    { allowed: ['a', 'x'], cloud: false },
    'a',
    'a',
    { allowed: ['x'], cloud: true, runsOn: 'cloud' },
  ],
  [
    '"all" becomes a list that keeps those that are offline',
    'a',
    { allowed: 'all', cloud: false },
    'b',
    'b',
    { allowed: ['b', 'x', 'y'], cloud: false, runsOn: 'b' },
  ],
  [
    'as long as nobody has decided, the chosen computer stays allowed while it is offline',
    'a',
    { allowed: null, cloud: null },
    'x',
    'cloud',
    { allowed: ['b', 'x'], cloud: true, runsOn: 'cloud' },
  ],
])('%s', (_, toggled, allowed, chosenId, currentKey, expected) => {
  const chat = { allowed, online: devices('ab'), offline: devices('xy'), chosenId, currentKey };
  expect(togglePlace(toggled, chat)).toEqual(expected);
});
