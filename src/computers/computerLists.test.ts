/*
 * Checks how computers are grouped, ordered and given tabs, how sites are sorted, and how the
 * cloud route is built. `isServerComputer` remembers headless ids for the whole module, so tests
 * that call it share that memory and need distinct ids.
 */
import type { LocalDevice } from '@/api/endpoints/devices/computers';
import { t } from '@/i18n/translation';
import {
  computerTabs,
  groupComputers,
  isServerComputer,
  lastUsedDesktop,
  sortedSites,
} from './computerLists';
import { cloudScreenRoute } from './computerRoutes';

const idsOf = (devices: readonly LocalDevice[]) => devices.map(({ device_id }) => device_id);

test('computers and servers are separate lists, sorted by name with 2 before 10', () => {
  // "Desk" runs Linux but is online without `headless`, so it isn't a server; "Box" isn't online
  // and counts as one by its platform. The space before "pc 2" must not affect sorting.
  const { mine, servers } = groupComputers([
    { device_id: 'b', name: 'PC 10', online: true },
    { device_id: 'a', name: ' pc 2', online: true },
    { device_id: 'd', name: 'mac', online: true },
    { device_id: 'c', name: 'Mac', online: true },
    { device_id: 'e', name: 'Desk', platform: 'Linux', online: true },
    { device_id: 'g', name: 'Box', platform: 'Linux' },
    { device_id: 'ssh-1', name: 'Attic', online: true },
  ]);
  expect(idsOf(mine)).toEqual(['e', 'c', 'd', 'a', 'b']);
  expect(idsOf(servers)).toEqual(['ssh-1', 'g']);
});

test('an offline computer still counts as a server if it had no screen when it was last online', () => {
  const pc = { device_id: 'x', platform: 'windows' };
  // The order matters, as each call may change the remembered ids: online without a screen adds
  // the id, offline then reads it, and online with a screen removes it, so the last offline state
  // gives false.
  const seen = [{ online: false }, { online: true, headless: true }, { online: false }, { online: true }];
  expect([...seen, { online: false }].map((state) => isServerComputer({ ...pc, ...state }))).toEqual([
    false,
    true,
    true,
    false,
    false,
  ]);
});

test('an open computer that isn’t in the list yet gets a tab', () => {
  const devices = [{ device_id: 'a', name: '' }];
  const shown = { tab: 'device', device_id: 'b', name: 'New' };
  expect(computerTabs(devices, shown, t)).toEqual({
    tabs: [
      { key: 'cloud', label: 'Dever EZ', deviceId: '' },
      { key: 'device:a', label: 'My computer', deviceId: 'a' },
      { key: 'device:b', label: 'New', deviceId: 'b' },
    ],
    deviceId: 'b',
    selected: 'device:b',
  });
  // The "cloud" tab overrides the `device_id` still in the parameters, so no third tab is added.
  expect(computerTabs(devices, { ...shown, tab: 'cloud' }, t)).toMatchObject({
    tabs: { length: 2 },
    selected: 'cloud',
  });
});

test('sites are sorted by last use, unused ones by name', () => {
  // A date that can't be parsed counts as no use, so "a" ties with "b" and the domain decides.
  const sites = [
    { domain: 'b' },
    { domain: 'a', last_used: 'soon' },
    { domain: 'c', last_used: '2026-12-01 10:00' },
    { domain: 'd', last_used: '2026-12-01 10:30' },
  ];
  expect(sortedSites(sites).map(({ domain }) => domain)).toEqual(['d', 'c', 'a', 'b']);
});

test('without a chat, the route to the cloud screen has no parameters', () => {
  expect(cloudScreenRoute('', { asConversation: true, takeover: true })).toEqual({
    pathname: '/browser',
    params: {},
  });
});

test('the computer tab begins with the online desktop that was used last', () => {
  // "away" and "rack" have later times but are ruled out, one for being offline and one for its
  // platform. "old" has no time and counts as 0.
  const devices = [
    { device_id: 'old', platform: 'macos', online: true },
    { device_id: 'used', platform: 'windows', online: true, last_seen: 2 },
    { device_id: 'away', platform: 'macos', online: false, last_seen: 3 },
    { device_id: 'rack', platform: 'linux', online: true, last_seen: 4 },
  ];
  expect(lastUsedDesktop(devices)?.device_id).toBe('used');
  expect(lastUsedDesktop(devices.slice(2))).toBeUndefined();
});
