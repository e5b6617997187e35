import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';
import { quickTime } from '@test/quickTime';
import type { AppRunner, RunnerScreen } from './appRunner';
import { addressForPage } from './runnerAddresses';
import { fillsScreen, runnerGate, runnerHeading } from './runnerState';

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
  runAnother: note('runs'),
  handOn: note('hands on'),
  showBrowser: note('browser'),
  tellPage: note('tells'),
  async saveFile({ name, base64 }, asksFirst) {
    told.push(`${asksFirst ? 'asks for' : 'saves'} ${name} ${base64}`);
    return !asksFirst;
  },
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
  const { access } = state.get();
  return access.status === 'refused' ? access.gate.kind : access.status;
};

test.each([
  ['an own app', 6, 'open', []],
  ['one with a password', 14, 'password', []],
  ['one for chosen friends', 15, 'noAccess', []],
  ['one for its owner only', 13, 'ownerOnly', []],
  ['one that is gone', 12, 'unknown', ['leaves']],
])('%s is opened', async (_, number, access, steps) => {
  const runner = create(addressOf(number));
  await runner.open();
  expect([gateOf(runner), told]).toEqual([access, steps]);
  expect(runner.state.get().load === null).toBe(access !== 'open');
});

test('without a connection nobody is told that an app is gone', async () => {
  const runner = create(addressOf(6));
  await service.fail({ path: '/apps/open', drop: true, times: 9 });
  const opened = runner.open();
  await time.until(() => gateOf(runner) === 'unknown');
  await opened;
  expect(told).toEqual([]);
});

test('a wrong password is worded beside the field, a right one opens the app', async () => {
  const runner = create(addressOf(14));
  await runner.open();
  await expect(runner.unlock('harbour')).rejects.toMatchObject({ code: 'APP_PASSWORD_WRONG' });
  expect(gateOf(runner)).toBe('password');
  await runner.unlock('lighthouse');
  expect(runner.state.get().load?.address).toContain('duriv_access=');
});

const SHOW = JSON.stringify({ type: 'duriv:browser', op: 'show', reason: 'Sign in' });

test('the cloud browser opens for the app itself, after a touch, and once; one touch opens no second page', async () => {
  const runner = create(addressOf(8));
  await runner.open();
  const own = service.origins().international;
  runner.hear(SHOW, own, false, true);
  runner.hear(SHOW, 'https://frame.example', true, true);
  expect(told).toEqual([]);
  runner.hear(SHOW, own, true, true);
  runner.hear(SHOW, own, true, true);
  for (const other of [6, 9])
    runner.mayOpen({ address: addressOf(other), isTopFrame: true, isTouched: true });
  runner.noteReturn();
  expect(told).toEqual([
    'tells duriv:browser-open',
    `browser ${token(8)} Sign in`,
    'tells duriv:browser-closed',
  ]);
});

test.each([
  ['own app', 8, ['saves a.txt', 'saves b.txt', 'asks for a.txt', 'saves a.txt']],
  ['app of somebody else', 11, ['asks for a.txt', 'asks for a.txt']],
])(
  'an %s gives all files of a touch, each once; who refuses one is not asked again without another',
  async (_, app, expected) => {
    const runner = create(addressOf(app));
    await runner.open();
    const give = async (names: string, isTouched: boolean) => {
      const [parts, type] = [['data:text/plain;base64,QU', 'JD'], 'duriv:file'];
      for (const [place, name] of Array.from(names).entries())
        for (const [number, part] of parts.entries()) {
          const message = { type, name, at: number * 25, part, isLast: number === 1 };
          const isStart = number === 0;
          // Phones ask where the first one goes, above the app.
          runner.hear(
            JSON.stringify(message),
            service.origins().international,
            isTouched && isStart,
            place === 0,
          );
        }
      await time.rest();
    };
    await give('aab', true);
    await give('a', false);
    await give('a', false);
    jest.advanceTimersByTime(1000);
    await give('a', true);
    expect(told).toEqual(expected.map((line) => `${line} QUJD`));
  },
);

test('a reload brings a new ticket for the first page, and keeps the page that was reached', async () => {
  const runner = create(addressOf(7));
  await runner.open();
  const first = runner.state.get().load?.address ?? '';
  // On phones, its page drops the ticket.
  runner.noteOpened(addressForPage(first), 'Racer');
  await runner.reload();
  const second = runner.state.get().load?.address;
  expect(second).toContain('duriv_access=');
  expect(second?.split('&')[0]).not.toBe(first.split('&')[0]);
  runner.noteOpened(`${addressOf(7)}notes.html`, 'Notes');
  await service.fail({ path: '/apps/open', status: 500, times: 9 });
  await runner.reload();
  expect(runner.state.get().load?.address).toMatch(/\/notes\.html\?_duriv_preview=\d+$/);
});

test.each([
  ['an own app', 6, 'Δv', 'Δv'],
  ['one of somebody else', 11, 'accounts.bank.com', 'Mini-app · accounts.bank.com'],
  [
    'one of somebody else',
    11,
    'Chess. Your version of this app is out of date: save the new one now',
    'Mini-app · Chess. Your version of this app is out …',
  ],
])('%s (%d) whose page is called "%s" stands under "%s"', async (_, number, name, heading) => {
  const runner = create(addressOf(number));
  await runner.open();
  runner.noteOpened(addressOf(number), name);
  expect(runnerHeading(runner.state.get(), '', 'Mini-app')).toBe(heading);
});

test('a page of the web stands under the end of its site’s name, which says whose it is', () => {
  const page = create('https://accounts.bank.example.sign-in.secure.evil.example/');
  expect(runnerHeading(page.state.get(), 'Your bank', 'Web page')).toBe(
    '…example.sign-in.secure.evil.example',
  );
});

test.each([
  ['letters as numbers', (address: string) => address.replace('/a3', '/%613')],
  ['a dot behind the site', (address: string) => address.replace(/^http:..localhost/, 'https://localhost.')],
])('an app whose address is written with %s never stands under our own name', async (_, write) => {
  const runner = create(write(addressOf(11)), false);
  await runner.open();
  expect(runnerHeading(runner.state.get(), 'Sign in', 'Mini-app')).toBe('Mini-app · Sign in');
});

test('who left full screen stays out of it until they touch the app for it, or it starts over', async () => {
  const runner = create(addressOf(7));
  await runner.open();
  const wish = (isTouched: boolean) => {
    runner.hear(
      '{"type":"duriv:runtime","runtime":{"display":"immersive"}}',
      service.origins().international,
      isTouched,
      true,
    );
    jest.advanceTimersByTime(100);
  };
  const isFull = () => fillsScreen(runner.state.get());
  runner.leaveFullScreen();
  for (const isTouched of [false, false, true]) wish(isTouched);
  expect(isFull()).toBe(false);
  jest.advanceTimersByTime(1000);
  wish(false);
  expect(isFull()).toBe(false);
  wish(true);
  expect(isFull()).toBe(true);
  runner.leaveFullScreen();
  await runner.reload();
  expect(isFull()).toBe(true);
  runner.noteFailed();
  expect(isFull()).toBe(false);
});

test.each([
  ['own app', 6, true],
  ['app of somebody else', 11, false],
])('an %s (%d) fills the screen at once: %s', async (_, number, expected) => {
  const runner = create(addressOf(number));
  await runner.open();
  const wish = '{"type":"duriv:runtime","runtime":{"display":"immersive"}}';
  const wishes = (isTouched: boolean) => {
    runner.hear(wish, service.origins().international, isTouched, true);
    jest.advanceTimersByTime(100);
    return fillsScreen(runner.state.get());
  };
  expect([wishes(false), wishes(false), wishes(true)]).toEqual([expected, expected, true]);
});

test('a page that turns the phone again and again leaves time to get out', async () => {
  const runner = create(addressOf(7));
  await runner.open();
  const ways: string[] = [];
  runner.state.subscribe(() => {
    const { orientation } = runner.state.get().runtime;
    if (orientation !== ways.at(-1)) ways.push(orientation);
  });
  for (const orientation of Array(10).fill(['landscape', 'portrait']).flat()) {
    const wish = { type: 'duriv:runtime', runtime: { orientation } };
    runner.hear(JSON.stringify(wish), service.origins().international, false, true);
    jest.advanceTimersByTime(300);
  }
  expect(ways.length).toBeLessThan(4);
  // In the end, it stands as the page wants it.
  jest.advanceTimersByTime(3000);
  expect(runner.state.get().runtime.orientation).toBe('portrait');
});

test('a page of the web that takes too long goes to the system’s browser', async () => {
  const [quick, slow] = ['https://a.example/', 'https://b.example/'].map((address) => create(address));
  await Promise.all([quick?.open(), slow?.open()]);
  jest.advanceTimersByTime(11_000);
  quick?.noteLoaded();
  jest.advanceTimersByTime(1000);
  expect(told).toEqual(['hands on https://b.example/ true']);
});

test('a link that leads on to another site goes to the system’s browser, once; a page that is shown stays', async () => {
  const [short, shown] = ['https://short.example/a', 'https://b.example/'].map((address) => create(address));
  await Promise.all([short?.open(), shown?.open()]);
  shown?.noteLoaded();
  const elsewhere = { address: 'https://www.elsewhere.example/', isTopFrame: true, isTouched: false };
  expect([short, short, shown].map((runner) => runner?.mayOpen(elsewhere))).toEqual([false, false, false]);
  expect(told).toEqual(['hands on https://short.example/a true']);
});

test.each([
  [undefined, false, 'expired'],
  [500, false, 'expired'],
  [403, false, 'closed'],
  [404, false, 'gone'],
  // It has a field for it.
  [403, true, undefined],
])(
  'to a visitor, a page that was answered with %s and asks for a password (%s) is %s',
  (status, asksPassword, kind) => {
    const runner = create(addressOf(14), false);
    const tell = (asks: boolean) =>
      runner.hear(
        JSON.stringify({ type: 'duriv:begun', asksPassword: asks }),
        service.origins().international,
        false,
        true,
      );
    void runner.open();
    runner.noteFailed(status);
    tell(asksPassword);
    // What the password opens has no such field.
    tell(false);
    expect(runnerGate(runner.state.get(), { isSignedIn: false, givenTitle: '' })?.kind).toBe(kind);
    runner.close();
  },
);
