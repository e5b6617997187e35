import type { AppRelease } from '@/api/endpoints/devices/appReleases';

let mockRelease: AppRelease | Promise<AppRelease> = {};
jest.mock('@/ui/text/focusedInput', () => ({ focusedInput: () => null }));
const mockShowcase = jest.fn(async () => null);
jest.mock('@/api/api', () => ({ api: { appRelease: async () => mockRelease, appShowcase: mockShowcase } }));

const POSTER_MS = 1200;

/** Runs the update code as in a new process, without views. A timer closes the poster, as its view would. */
function startApp() {
  jest.resetModules();
  const device: typeof import('@test/platform/system/bundleUpdater') = require('@test/platform/system/bundleUpdater');
  const {
    storedTexts,
  }: typeof import('@test/platform/storage/keyValueStorage') = require('@test/platform/storage/keyValueStorage');
  const {
    setAppPhase,
  }: typeof import('@test/platform/system/appState') = require('@test/platform/system/appState');
  const { changeGate, gate }: typeof import('./gateState') = require('./gateState');
  const {
    readUpdateHint,
  }: typeof import('@/platform/system/updateHint') = require('@/platform/system/updateHint');
  const { noteArrival }: typeof import('./arrivals') = require('./arrivals');
  const streams: typeof import('@/conversations/activity/detailedStreams') = require('@/conversations/activity/detailedStreams');
  const holds: typeof import('../calm/holds') = require('../calm/holds');
  const { noteApiStart }: typeof import('../calm/apiActivity') = require('../calm/apiActivity');
  const { markLaunchShown }: typeof import('../launch/launchView') = require('../launch/launchView');
  const {
    finishInstallScreen,
  }: typeof import('../switching/doorSwitch') = require('../switching/doorSwitch');
  const { followUpdates }: typeof import('@/update/followUpdates') = require('@/update/followUpdates');

  let posters = 0;
  let finish: ReturnType<typeof setTimeout>;
  let wasOpen = false;
  gate.subscribe(() => {
    const isOpen = gate.get().installScreen !== null;
    if (isOpen && !wasOpen) {
      posters += 1;
      finish = setTimeout(finishInstallScreen, POSTER_MS);
    }
    wasOpen = isOpen;
  });
  const stop = followUpdates();
  const app = {
    ...device,
    ...holds,
    noteApiStart,
    ...streams,
    gate,
    passTime: (ms: number) => jest.advanceTimersByTimeAsync(ms),
    arrive: noteArrival,
    openPage: (pathname: string) => changeGate({ page: { pathname, params: { id: '7' } } }),
    hearUrgent: () => readUpdateHint({ headers: new Headers({ 'X-Client-Update': 'urgent' }) }),
    async leaveFor(ms: number, meanwhile = () => {}) {
      setAppPhase('background');
      await app.passTime(ms);
      meanwhile();
      setAppPhase('active');
    },
    posters: () => posters,
    keptPage: (): unknown => JSON.parse(storedTexts()['duriv.update.resumeRoute'] ?? 'null'),
    end() {
      clearTimeout(finish);
      stop();
    },
  };
  app.openPage('/chat/7');
  markLaunchShown();
  return app;
}
type App = ReturnType<typeof startApp>;

let app: App;
beforeEach(() => {
  jest.useFakeTimers();
  mockRelease = {};
  app = startApp();
});
afterEach(() => {
  app.end();
  jest.useRealTimers();
});

const MINUTE = 60_000;

test.each<[string, (app: App) => unknown, { posters: number; reloads: number }]>([
  ['after a minute', ({ leaveFor }) => leaveFor(MINUTE), { posters: 1, reloads: 1 }],
  ['after less than a minute', ({ leaveFor }) => leaveFor(MINUTE - 1), { posters: 0, reloads: 0 }],
  [
    'and touches the screen at once',
    async ({ leaveFor, passTime, markUserActive }) => {
      await leaveFor(MINUTE);
      await passTime(700);
      markUserActive();
    },
    { posters: 0, reloads: 0 },
  ],
  ['through a notification', ({ leaveFor, arrive }) => leaveFor(MINUTE, arrive), { posters: 0, reloads: 0 }],
  [
    'to a page that can’t be opened again',
    ({ leaveFor, openPage }) => {
      openPage('/browser/page');
      return leaveFor(MINUTE);
    },
    { posters: 0, reloads: 0 },
  ],
  [
    'during a call',
    ({ leaveFor, holdUpdate }) => {
      holdUpdate('call', true);
      return leaveFor(MINUTE);
    },
    { posters: 0, reloads: 0 },
  ],
  [
    'and a reply begins behind the poster',
    async ({ leaveFor, passTime, openDetailedStream }) => {
      await leaveFor(MINUTE);
      await passTime(1500);
      openDetailedStream('7');
    },
    { posters: 1, reloads: 0 },
  ],
  [
    'and a request is still running after the screens were unmounted',
    async ({ leaveFor, gate, noteApiStart }) => {
      gate.subscribe(() => gate.get().switchStage === 'covered' && noteApiStart());
      await leaveFor(MINUTE);
    },
    { posters: 1, reloads: 0 },
  ],
  [
    'and touches the poster, which postpones the switch to the next return',
    async ({ leaveFor, passTime, markUserActive }) => {
      await leaveFor(MINUTE);
      await passTime(2000);
      markUserActive();
      await passTime(10_000);
      await leaveFor(MINUTE);
    },
    { posters: 2, reloads: 1 },
  ],
  [
    'and touches the screen during a restart that never happens',
    async ({ leaveFor, passTime, updater, markUserActive }) => {
      updater.onReload = async () => {};
      await leaveFor(MINUTE);
      await passTime(10_000);
      markUserActive();
      await passTime(24_000);
      await leaveFor(MINUTE);
    },
    { posters: 1, reloads: 1 },
  ],
  [
    'while the device refuses to restart, which isn’t tried again',
    async ({ leaveFor, passTime, updater }) => {
      updater.onReload = () => Promise.reject(new Error('No'));
      await leaveFor(MINUTE);
      await passTime(10_000);
      await leaveFor(MINUTE);
    },
    { posters: 1, reloads: 1 },
  ],
])('with a new version ready, the user returns %s', async (_, steps, { posters, reloads }) => {
  app.setUpdater({ isPending: true });
  await steps(app);
  await app.passTime(10_000);
  expect([app.posters(), app.updater.reloads]).toEqual([posters, reloads]);
});

test('if the server forbids switches, the open page is stored for the next launch', async () => {
  mockRelease = { ota: { inProcessSwitch: false } };
  await app.leaveFor(1000);
  app.setUpdater({ isPending: true });
  app.hearUrgent();
  await app.leaveFor(MINUTE, () => expect(app.keptPage()).toMatchObject({ pathname: '/chat/7' }));
  await app.passTime(MINUTE);
  expect(app.posters()).toBe(0);
});

test.each<[string, (app: App) => void]>([
  ['typing', ({ markUserActive }) => markUserActive()],
  ['following links', ({ arrive }) => arrive()],
])(
  'an urgent version is downloaded after the first hint, and switched to when the user stops %s',
  async (_, act) => {
    app.updater.onCheck = async () => true;
    app.hearUrgent();
    app.hearUrgent();
    for (let seconds = 0; seconds < 20; seconds += 1) {
      act(app);
      await app.passTime(1000);
    }
    expect([app.updater.checks, app.updater.downloads, app.posters()]).toEqual([1, 1, 0]);
    await app.passTime(12_000);
    expect(app.updater.reloads).toBe(1);
  },
);

test.each([
  ['a download with a network error is repeated twice', 'Request timed out', 3],
  ['a download with a lasting error isn’t repeated', 'No space', 1],
])('%s', async (_, message, downloads) => {
  await app.passTime(100);
  app.updater.onCheck = async () => true;
  app.updater.onDownload = () => Promise.reject(new Error(message));
  await app.leaveFor(1000);
  await app.passTime(5 * MINUTE);
  expect(app.updater.downloads).toBe(downloads);
});

test('if a restart doesn’t happen, the app goes on and stores the open page in case it still does', async () => {
  const { appQuiescing }: typeof import('../calm/quiescence') = require('../calm/quiescence');
  app.setUpdater({ isPending: true });
  app.updater.onReload = async () => {};
  await app.leaveFor(MINUTE);
  await app.passTime(10_000);
  expect(appQuiescing()).toBe(true);
  await app.passTime(24_000);
  expect(appQuiescing()).toBe(false);

  app.openPage('/room/8');
  await app.passTime(1500);
  expect(app.keptPage()).toMatchObject({ pathname: '/room/8', late: true });
});

test('after a restart that failed, a version is no longer urgent', async () => {
  app.setUpdater({ isPending: true });
  app.updater.onReload = () => Promise.reject(new Error('No'));
  app.hearUrgent();
  await app.passTime(MINUTE);
  expect([app.posters(), app.gate.get().isUrgent]).toEqual([1, false]);
});

test('a release record requested before a return counts as read at the entry', async () => {
  const release: AppRelease = { ota: { inProcessSwitch: true } };
  mockRelease = new Promise((resolve) => setTimeout(() => resolve(release), 11 * MINUTE));
  await app.passTime(10 * MINUTE);
  await app.leaveFor(1000);
  await app.passTime(MINUTE);
  expect(app.gate.get().releaseAtEntry).toBe(release);
});

test('slides for posters are downloaded only when nothing else is going on', async () => {
  mockShowcase.mockClear();
  app.holdUpdate('call', true);
  await app.passTime(MINUTE);
  expect(mockShowcase).not.toHaveBeenCalled();
  app.holdUpdate('call', false);
  await app.passTime(MINUTE);
  expect(mockShowcase).toHaveBeenCalledTimes(1);
});
