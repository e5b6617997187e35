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

const ids = (devices: readonly LocalDevice[]) => devices.map(({ device_id }) => device_id);

test('computers stand apart from servers, by name as people count', () => {
  const { mine, servers } = groupComputers([
    { device_id: 'b', name: 'PC 10', online: true },
    { device_id: 'a', name: ' pc 2', online: true },
    { device_id: 'd', name: 'mac', online: true },
    { device_id: 'c', name: 'Mac', online: true },
    { device_id: 'e', name: 'Desk', platform: 'Linux', online: true },
    { device_id: 'g', name: 'Box', platform: 'Linux' },
    { device_id: 'ssh-1', name: 'Attic', online: true },
  ]);
  expect(ids(mine)).toEqual(['e', 'c', 'd', 'a', 'b']);
  expect(ids(servers)).toEqual(['ssh-1', 'g']);
});

test('a machine without a screen stays a server while it is offline, until it comes back with one', () => {
  const pc = { device_id: 'x', platform: 'windows' };
  const seen = [{ online: false }, { online: true, headless: true }, { online: false }, { online: true }];
  expect([...seen, { online: false }].map((state) => isServerComputer({ ...pc, ...state }))).toEqual([
    false,
    true,
    true,
    false,
    false,
  ]);
});

test('a computer that was opened before it is listed has its place in the switcher', () => {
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
  expect(computerTabs(devices, { ...shown, tab: 'cloud' }, t)).toMatchObject({
    tabs: { length: 2 },
    selected: 'cloud',
  });
});

test('sites are listed by last use, unused ones by name', () => {
  const sites = [
    { domain: 'b' },
    { domain: 'a', last_used: 'soon' },
    { domain: 'c', last_used: '2026-12-01 10:00' },
    { domain: 'd', last_used: '2026-12-01 10:30' },
  ];
  expect(sortedSites(sites).map(({ domain }) => domain)).toEqual(['d', 'c', 'a', 'b']);
});

test('without a chat the cloud screen is opened for nobody', () => {
  expect(cloudScreenRoute('', { asConversation: true, takeover: true })).toEqual({
    pathname: '/browser',
    params: {},
  });
});

test('a new task begins on the desktop that was used last, never on one that is away', () => {
  const devices = [
    { device_id: 'old', platform: 'macos', online: true },
    { device_id: 'used', platform: 'windows', online: true, last_seen: 2 },
    { device_id: 'away', platform: 'macos', online: false, last_seen: 3 },
    { device_id: 'rack', platform: 'linux', online: true, last_seen: 4 },
  ];
  expect(lastUsedDesktop(devices)?.device_id).toBe('used');
  expect(lastUsedDesktop(devices.slice(2))).toBeUndefined();
});
