import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';
import { quickTime } from '@test/quickTime';
import type { AppRunner, RunnerScreen } from './appRunner';
import { fillsScreen } from './runnerState';

const service = liveService();
const time = quickTime();

/** What the runner has asked of its screen. */
let calls: string[] = [];
beforeEach(() => {
  calls = [];
});

const record =
  (name: string) =>
  (...details: unknown[]) =>
    void calls.push([name, ...details].join(' '));
const screen: RunnerScreen = {
  giveUp: record('give up'),
  openOtherApp: record('open other app'),
  openExternally: record('open externally'),
  showBrowser: record('show browser'),
  postToPage: record('post'),
  exitPageFullscreen: record('exit fullscreen'),
  shareFile: (file) => calls.push(`share ${file?.name}`),
};

const token = (number: number) => `a3000000-0000-4000-8000-${String(number).padStart(12, '0')}`;
const addressOf = (number: number) => `${service.origins().international}/api/apps/view/${token(number)}/`;

function create(address: string, isSignedIn = true): AppRunner {
  const { createAppRunner }: typeof import('./appRunner') = require('./appRunner');
  return createAppRunner(address, isSignedIn, () => screen);
}

beforeEach(async () => {
  await service.reset();
  await startClient(service.origins().international, undefined, { follows: false });
});

const gateOf = ({ state }: AppRunner) => {
  const { gate, pageLoad } = state.get();
  return gate ? gate.kind : pageLoad && 'open';
};

test.each([
  ['the user’s own app', 6, 'open', []],
  ['an app with a password', 14, 'password', []],
  ['an app for chosen friends', 15, 'noAccess', []],
  ['an app for its owner only', 13, 'ownerOnly', []],
  ['a deleted app', 12, null, ['give up']],
])('opening %s', async (_, number, access, steps) => {
  const runner = create(addressOf(number));
  await runner.open();
  expect([gateOf(runner), calls]).toEqual([access, steps]);
});

test('without a connection, the app isn’t reported as unavailable', async () => {
  const runner = create(addressOf(6));
  await service.fail({ path: '/apps/open', drop: true, times: 9 });
  const opened = runner.open();
  await time.until(() => runner.state.get().hasFailed);
  await opened;
  expect(calls).toEqual([]);
});

test('a wrong password keeps the password form, a right one opens the app', async () => {
  const runner = create(addressOf(14));
  await runner.open();
  await expect(runner.unlock('harbour')).rejects.toMatchObject({ code: 'APP_PASSWORD_WRONG' });
  expect(gateOf(runner)).toBe('password');
  await runner.unlock('lighthouse');
  expect(runner.state.get().pageLoad?.address).toContain('duriv_access=');
});

const SHOW = JSON.stringify({ type: 'duriv:browser', op: 'show', reason: 'Sign in' });

test('only the app’s own page can open the cloud browser, and only once until the user returns', async () => {
  const runner = create(addressOf(8));
  await runner.open();
  const own = service.origins().international;
  runner.handleMessage(SHOW, 'https://frame.example', true);
  expect(calls).toEqual([]);
  runner.handleMessage(SHOW, own, true);
  runner.handleMessage(SHOW, own, true);
  runner.handleScreenFocus();
  expect(calls).toEqual([
    'post duriv:browser-open',
    `show browser ${token(8)} Sign in`,
    'post duriv:browser-closed',
  ]);
});

test('a reload gets a new access ticket for the first page, and stays on a later page', async () => {
  const runner = create(addressOf(7));
  await runner.open();
  const first = runner.state.get().pageLoad?.address ?? '';
  runner.handleNavigated(first, 'Racer');
  await runner.reload();
  const second = runner.state.get().pageLoad?.address;
  expect(second).toContain('duriv_access=');
  expect(second?.split('&')[0]).not.toBe(first.split('&')[0]);
  runner.handleNavigated(`${addressOf(7)}notes.html`, 'Notes');
  await service.fail({ path: '/apps/open', status: 500, times: 9 });
  await runner.reload();
  expect(runner.state.get().pageLoad?.address).toMatch(/\/notes\.html\?_duriv_preview=\d+$/);
});

test('after the user has left full screen, it returns when the page asks again or is reloaded', async () => {
  const runner = create(addressOf(7));
  await runner.open();
  const requestFullScreen = () => {
    const message = '{"type":"duriv:runtime","runtime":{"display":"immersive"}}';
    runner.handleMessage(message, service.origins().international, true);
    return fillsScreen(runner.state.get());
  };
  expect(fillsScreen(runner.state.get())).toBe(true);
  runner.leaveFullScreen();
  expect([requestFullScreen(), requestFullScreen()]).toEqual([false, true]);
  runner.leaveFullScreen();
  await runner.reload();
  expect(fillsScreen(runner.state.get())).toBe(true);
  runner.handleLoadError();
  expect(fillsScreen(runner.state.get())).toBe(false);
});

test.each([
  ['nobody answers', undefined, true],
  ['the server has an error', 500, true],
  ['the server refuses it', 403, false],
])('whether an error replaces the page when %s', async (_, status, expected) => {
  const runner = create(addressOf(14), false);
  await runner.open();
  runner.handleLoadError(status);
  expect(runner.state.get().hasFailed).toBe(expected);
});

test('a web page that loads for too long opens in the system’s browser', async () => {
  const [quick, slow] = ['https://a.example/', 'https://b.example/'].map((address) => create(address));
  await Promise.all([quick?.open(), slow?.open()]);
  jest.advanceTimersByTime(11_000);
  quick?.handleLoaded();
  jest.advanceTimersByTime(1000);
  expect(calls).toEqual(['open externally https://b.example/ true']);
});

test('a redirect to another site opens externally, and closes the runner if it shows nothing yet', async () => {
  const runner = create('https://a.example/');
  await runner.open();
  const redirect = { address: 'https://b.example/', isTopFrame: true, isClick: true };
  runner.handleNavigationRequest(redirect);
  runner.handleNavigated('https://a.example/', 'A');
  runner.handleNavigationRequest(redirect);
  expect(calls).toEqual([
    'open externally https://b.example/ true',
    'open externally https://b.example/ false',
  ]);
});
