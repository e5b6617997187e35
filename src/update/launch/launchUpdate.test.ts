import type { UpdaterState } from '@/platform/system/bundleUpdater';

jest.mock('@/ui/text/focusedInput', () => ({ focusedInput: () => null }));
jest.mock('@/api/api', () => ({ api: { appRelease: () => new Promise(() => {}) } }));

/** `stored` is the server's last answer about restarts: "1" allows them, null means that there was none. */
function startApp(updaterState: Partial<UpdaterState>, stored: string | null = '1') {
  jest.resetModules();
  const device: typeof import('@test/platform/system/bundleUpdater') = require('@test/platform/system/bundleUpdater');
  const storage: typeof import('@test/platform/storage/keyValueStorage') = require('@test/platform/storage/keyValueStorage');
  const { gate }: typeof import('../gate/gateState') = require('../gate/gateState');
  const { loadStoredSwitchAllowed }: typeof import('../gate/releaseWatch') = require('../gate/releaseWatch');
  const { followLaunch }: typeof import('./launchView') = require('./launchView');
  const { followLaunchUpdate }: typeof import('./launchUpdate') = require('./launchUpdate');
  const { markUserActive }: typeof import('../calm/holds') = require('../calm/holds');

  storage.resetKeyValueStorage(stored ? { 'duriv.update.inProcessSwitch': stored } : {});
  device.resetUpdater(updaterState);
  return {
    ...device,
    markUserActive,
    followLaunchUpdate,
    view: () => gate.get().launchView,
    async begin() {
      await loadStoredSwitchAllowed();
      followLaunch();
    },
  };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());
const passTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);

const CHECKING = { hasChecked: false, isChecking: true, isStarting: true };

test.each<[string, Partial<UpdaterState>, string | null, string]>([
  ['no new version', {}, '1', 'open'],
  ['a new version', { isPending: true }, '1', 'update'],
  ['a new version, but switches are forbidden', { isPending: true }, '0', 'open'],
  ['a new version at the very first start', { isPending: true }, null, 'open'],
  ['a start after a switch', { isPending: true, restartCount: 1 }, '1', 'open'],
  ['a check that is still running', CHECKING, '1', 'wait'],
])('%s', async (_, state, stored, view) => {
  const app = startApp(state, stored);
  await app.begin();
  await passTime(10);
  expect(app.view()).toBe(view);
});

test('the app opens if the check takes too long, or if the user touches the screen', async () => {
  const slow = startApp(CHECKING);
  await slow.begin();
  await passTime(2499);
  expect(slow.view()).toBe('wait');
  await passTime(1);
  expect(slow.view()).toBe('open');

  const touched = startApp(CHECKING);
  await touched.begin();
  touched.markUserActive();
  touched.setUpdater({ isAvailable: true });
  expect(touched.view()).toBe('open');
});

async function updateAtLaunch() {
  const app = startApp({ isDownloading: true });
  await app.begin();
  const shown: string[] = [];
  app.followLaunchUpdate(({ isComplete }) => shown.push(isComplete ? 'complete' : 'skip'));
  return { ...app, shown };
}

test('the update page stays long enough to be read, then the app switches', async () => {
  const { setUpdater, updater, shown } = await updateAtLaunch();
  await passTime(300);
  setUpdater({ isDownloading: false, isPending: true });
  await passTime(899);
  expect(shown).toEqual([]);
  await passTime(1);
  expect(shown).toContain('complete');
  await passTime(5000);
  expect(updater.reloads).toBe(1);
});

test.each<[string, Partial<UpdaterState>, number]>([
  ['fails', { isDownloading: false, downloadError: 'No network' }, 0],
  ['ends without a new version', { isDownloading: false }, 1500],
  ['takes too long', {}, 7700],
])('if a download %s, the running version opens', async (_, state, afterMs) => {
  const { setUpdater, updater, view } = await updateAtLaunch();
  await passTime(300);
  setUpdater(state);
  if (afterMs) {
    await passTime(afterMs - 1);
    expect(view()).toBe('update');
    await passTime(1);
  }
  expect([view(), updater.reloads]).toEqual(['open', 0]);
});
