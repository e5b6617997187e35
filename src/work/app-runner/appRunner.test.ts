import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';
import { quickTime } from '@test/quickTime';
import type { AppRunner, RunnerScreen } from './appRunner';
import { fillsScreen } from './runnerState';

const service = liveService();
const time = quickTime();

let told: string[] = [];
beforeEach(() => {
  told = [];
});

const note =
  (word: string) =>
  (...details: unknown[]) =>
    void told.push([word, ...details].join(' '));
const screen: RunnerScreen = {
  giveUp: note('leaves'),
  openOtherApp: note('runs'),
  openExternally: note('hands on'),
  showBrowser: note('browser'),
  postToPage: note('tells'),
  exitPageFullscreen: note('ends the video'),
  shareFile: (file) => told.push(`shares ${file?.name}`),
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
  const { gate, pageLoad: load } = state.get();
  return gate ? gate.kind : load && 'open';
};

test.each([
  ['an own app', 6, 'open', []],
  ['one with a password', 14, 'password', []],
  ['one for chosen friends', 15, 'noAccess', []],
  ['one for its owner only', 13, 'ownerOnly', []],
  ['one that is gone', 12, null, ['leaves']],
])('%s is opened', async (_, number, access, steps) => {
  const runner = create(addressOf(number));
  await runner.open();
  expect([gateOf(runner), told]).toEqual([access, steps]);
});

test('without a connection nobody is told that an app is gone', async () => {
  const runner = create(addressOf(6));
  await service.fail({ path: '/apps/open', drop: true, times: 9 });
  const opened = runner.open();
  await time.until(() => runner.state.get().hasFailed);
  await opened;
  expect(told).toEqual([]);
});

test('a wrong password is worded beside the field, a right one opens the app', async () => {
  const runner = create(addressOf(14));
  await runner.open();
  await expect(runner.unlock('harbour')).rejects.toMatchObject({ code: 'APP_PASSWORD_WRONG' });
  expect(gateOf(runner)).toBe('password');
  await runner.unlock('lighthouse');
  expect(runner.state.get().pageLoad?.address).toContain('duriv_access=');
});

const SHOW = JSON.stringify({ type: 'duriv:browser', op: 'show', reason: 'Sign in' });

test('the cloud browser opens for the app itself, once until the user is back', async () => {
  const runner = create(addressOf(8));
  await runner.open();
  const own = service.origins().international;
  runner.handleMessage(SHOW, 'https://frame.example', true);
  expect(told).toEqual([]);
  runner.handleMessage(SHOW, own, true);
  runner.handleMessage(SHOW, own, true);
  runner.handleScreenFocus();
  expect(told).toEqual([
    'tells duriv:browser-open',
    `browser ${token(8)} Sign in`,
    'tells duriv:browser-closed',
  ]);
});

test('a reload brings a new ticket for the first page, and keeps the page that was reached', async () => {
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

test('who left full screen stays out of it until the page wishes for it once more, or starts over', async () => {
  const runner = create(addressOf(7));
  await runner.open();
  const wish = () => {
    const message = '{"type":"duriv:runtime","runtime":{"display":"immersive"}}';
    runner.handleMessage(message, service.origins().international, true);
    return fillsScreen(runner.state.get());
  };
  expect(fillsScreen(runner.state.get())).toBe(true);
  runner.leaveFullScreen();
  expect([wish(), wish()]).toEqual([false, true]);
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
])('a notice stands in place of the page when %s', async (_, status, expected) => {
  const runner = create(addressOf(14), false);
  await runner.open();
  runner.handleLoadError(status);
  expect(runner.state.get().hasFailed).toBe(expected);
});

test('a page of the web that takes too long goes to the system’s browser', async () => {
  const [quick, slow] = ['https://a.example/', 'https://b.example/'].map((address) => create(address));
  await Promise.all([quick?.open(), slow?.open()]);
  jest.advanceTimersByTime(11_000);
  quick?.handleLoaded();
  jest.advanceTimersByTime(1000);
  expect(told).toEqual(['hands on https://b.example/ true']);
});

test('an address that leads to another site at once is handed on in place of a blank page', async () => {
  const runner = create('https://a.example/');
  await runner.open();
  const redirect = { address: 'https://b.example/', isTopFrame: true, isClick: true };
  runner.handleNavigationRequest(redirect);
  runner.handleNavigated('https://a.example/', 'A');
  runner.handleNavigationRequest(redirect);
  expect(told).toEqual(['hands on https://b.example/ true', 'hands on https://b.example/ false']);
});
