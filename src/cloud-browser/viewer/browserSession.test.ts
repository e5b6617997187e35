import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';
import { quickTime } from '@test/quickTime';
import type { BrowserSession, SessionIds } from './browserSession';
import { pageNote } from './pageNotes';
import { derivePage, type PageContext, pageAction, pageStatus } from './pageState';

const service = liveService();
const time = quickTime();
Reflect.set(globalThis, 'WebSocket', require('ws'));

const OWN: SessionIds = { chat: 'c', app: '', isForMiniApp: false };
const SIZE = { width: 1280, height: 800 };
const FORM = 'https://harbour.example.com/order';
const FIELD = { x: 640, y: 190 };
const BELOW = { x: 640, y: 345 };
const LINK = { x: 500, y: 215 };
const SLIDER = { x: 460, y: 240 };
const front: PageContext = {
  isVisible: true,
  isLandscape: false,
  isAiRunning: false,
  asksInChat: false,
  isKeyboardTaken: false,
};

let calls: string[] = [];
let sessions: BrowserSession[] = [];

async function openSession(ids = OWN): Promise<BrowserSession> {
  const { createBrowserSession }: typeof import('./browserSession') = require('./browserSession');
  const record = (word: string) => () => void calls.push(word);
  const session = createBrowserSession(ids, () => ({
    hintViewOnly: record('view only'),
    hideViewOnlyHint() {},
    clearField: record('cleared'),
    focusField() {},
    dismissKeyboard: record('keyboard closed'),
    showChat: record('chat opened'),
  }));
  sessions.push(session);
  session.setContext(front);
  session.pictureEvents.onFrame(SIZE);
  session.pictureEvents.onStatusChange('live');
  session.pictureEvents.onFrame(SIZE);
  await time.until(() => derivePage(session.state.get()).canSend);
  return session;
}
const statusLabel = ({ state }: BrowserSession) => pageStatus(state.get()).label;

type Browser = { url: string; texts: Record<string, string>; controlling: boolean };
let browser: Browser;
async function waitForBrowser(isExpected: (shown: Browser) => boolean) {
  const read = async () => {
    browser = await (await fetch(`${service.origins().international}/dev/browser`)).json();
  };
  await read();
  for (let polls = 0; !isExpected(browser); polls += 1) {
    if (polls > 300) throw new Error(`The browser shows ${JSON.stringify(browser)}`);
    jest.advanceTimersByTime(50);
    await time.rest();
    await read();
  }
}

async function takeControl(session: BrowserSession, url = FORM): Promise<BrowserSession> {
  session.takeOver();
  await waitForBrowser(({ controlling }) => controlling);
  await session.commands.openAddress(url);
  await time.until(() => session.state.get().page.url === url);
  return session;
}
const tap = ({ input: { touchEvents } }: BrowserSession, at = FIELD) => {
  touchEvents.onPress();
  touchEvents.onInput({ t: 'click', ...at }, { ms: 1, hold: 1 });
};

beforeEach(async () => {
  await service.reset();
  [calls, sessions] = [[], []];
  await startClient(service.origins().international, undefined, { follows: false });
});
afterEach(async () => {
  for (const session of sessions) session.dispose();
  await time.rest();
});

test.each<[string, (session: BrowserSession) => void]>([
  ['control is handed back', (session) => session.handBack()],
  ['the page is closed', (session) => session.dispose()],
  ['the app goes to the background', (session) => session.setContext({ ...front, isVisible: false })],
])('the last letters arrive when %s', async (_, leave) => {
  const session = await takeControl(await openSession());
  tap(session);
  session.input.typingEvents.onTypingChange('Sea');
  session.input.typingEvents.onTypingChange('Seagull 你好');
  leave(session);
  await waitForBrowser(({ controlling }) => !controlling);
  expect(browser.texts).toEqual({ boat: 'Seagull 你好' });
});

test.each<[string, (session: BrowserSession) => void]>([
  ['control is handed back', (session) => session.handBack()],
  ['the page is closed', (session) => session.dispose()],
  ['the app goes to the background', (session) => session.setContext({ ...front, isVisible: false })],
])('over a slow connection, texts typed into two fields arrive in their fields when %s', async (_, leave) => {
  await service.dev('browser', { ready: false });
  const session = await takeControl(await openSession());
  await service.fail({ path: '/browser/input', delayMs: 300 });
  tap(session);
  session.input.typingEvents.onTypingChange('Seagull');
  await time.rest();
  tap(session, BELOW);
  session.input.typingEvents.onTypingChange('12');
  leave(session);
  await waitForBrowser(({ controlling }) => !controlling);
  expect(browser.texts).toEqual({ boat: 'Seagull', length: '12' });
});

test('if taking control fails, the user isn’t in control and can try again', async () => {
  const session = await openSession();
  await service.fail({ path: '/browser/control', status: 500 });
  session.takeOver();
  expect(statusLabel(session)).toBe('browser.userControl');
  await time.until(() => session.state.get().hasFailed);
  expect([statusLabel(session), pageAction(session.state.get())]).toEqual([
    'computer.statusOnline',
    'takeOver',
  ]);

  await service.dev('browser', { accepts: false });
  session.takeOver();
  await time.until(() => session.state.get().hasFailed);
  await service.dev('browser', { accepts: true });
  await takeControl(session);
  expect(session.state.get()).toMatchObject({ isTakenOver: true, hasFailed: false });
});

test('a failed hand-back is repeated until it succeeds, without an error', async () => {
  const session = await takeControl(await openSession());
  await service.fail({ path: '/browser/control', drop: 1 });
  session.handBack();
  await time.until(() => calls.includes('chat opened'));
  expect(statusLabel(session)).toBe('computer.statusOnline');
  expect(session.state.get().hasFailed).toBe(false);
});

test('taking control and handing it back quickly leaves the assistant in control', async () => {
  const session = await openSession();
  await service.fail({ path: '/browser/control', delayMs: 300 });
  session.takeOver();
  session.handBack();
  await time.until(() => calls.includes('chat opened'));
  await waitForBrowser(({ controlling }) => !controlling);
});

test('after a hand-back without a running reply, the chat tells the assistant to continue', async () => {
  const { takeCloudHandbackAsk }: typeof import('@/computers/in-chat/handoffStore') =
    require('@/computers/in-chat/handoffStore');
  const session = await takeControl(await openSession());
  session.handBack();
  await time.until(() => calls.includes('chat opened'));
  expect(takeCloudHandbackAsk('c')).toBe(true);
});

test('an address that failed to open can be corrected as long as the same page is shown', async () => {
  const session = await takeControl(await openSession(), 'https://harbour.example.com/');
  const { commands, state } = session;
  const editedAddress = () => {
    commands.editAddress();
    return state.get().address;
  };
  await service.fail({ path: '/browser/open', status: 500 });
  await commands.openAddress('habour.example.com');
  expect(editedAddress()).toBe('habour.example.com');
  commands.leaveAddress();
  tap(session, LINK);
  await time.until(() => state.get().page.url?.endsWith('/berths'));
  expect(editedAddress()).toBe('https://harbour.example.com/berths');
});

test('control ends after a long time without input, and text typed afterwards is discarded', async () => {
  const session = await takeControl(await openSession());
  tap(session);
  await time.until(() => !session.state.get().isTakenOver, 5000);
  await waitForBrowser(({ controlling }) => !controlling);
  calls = [];
  session.input.typingEvents.onTypingChange('a');
  expect(calls).toEqual(['cleared', 'view only']);
});

test('taking control empties the field of what was typed while only watching', async () => {
  const session = await openSession();
  session.input.typingEvents.onTypingChange('a');
  calls = [];
  session.takeOver();
  await time.until(() => derivePage(session.state.get()).inControl);
  expect(calls).toEqual(['cleared']);
});

test('a held mouse button is released when the app goes to the background', async () => {
  const session = await takeControl(await openSession(), 'https://harbour.example.com/check');
  const { touchEvents } = session.input;
  touchEvents.onPress();
  touchEvents.onInput({ t: 'down', ...SLIDER });
  touchEvents.onInput({ t: 'move', x: 640, y: SLIDER.y });
  session.setContext({ ...front, isVisible: false });
  await waitForBrowser(({ controlling }) => !controlling);
  // If the slider were still held, it would follow this mouse move.
  const { api }: typeof import('@/api/api') = require('@/api/api');
  await api.browserInput([{ t: 'move', x: 1000, y: SLIDER.y }]);
  await waitForBrowser(({ url }) => url.endsWith('/check'));
});

test('after a word was lost, typing is refused until the next tap', async () => {
  const session = await takeControl(await openSession());
  const { onTypingChange, onTypingSubmit } = session.input.typingEvents;
  tap(session);
  onTypingChange('pay Anna ');
  await waitForBrowser(({ texts }) => texts.boat === 'pay Anna ');
  await service.dev('browser', { accepts: false });
  onTypingChange('pay Anna not ');
  calls = [];
  await time.until(() => session.state.get().hasFailed);
  expect(calls).toEqual(['cleared']);
  await service.dev('browser', { accepts: true });
  onTypingChange('today');
  onTypingSubmit('today');
  expect(pageNote(session.state.get(), false)).toBe('tap first');
  tap(session);
  onTypingChange('tomorrow');
  await waitForBrowser(({ texts }) => texts.boat === 'pay Anna tomorrow');
  expect(session.state.get().hasFailed).toBe(false);
});

test('touching the page closes the address field, and typing goes to the page', async () => {
  const session = await takeControl(await openSession());
  session.commands.editAddress();
  tap(session);
  expect(session.state.get()).toMatchObject({ address: null, isTyping: true });
  session.input.typingEvents.onTypingChange('Sea');
  await waitForBrowser(({ texts }) => texts.boat === 'Sea');
});

test('after a tap was lost, typing is refused until the next tap', async () => {
  const session = await takeControl(await openSession());
  tap(session);
  session.input.typingEvents.onTypingChange('你');
  await waitForBrowser(({ texts }) => texts.boat === '你');
  await service.dev('browser', { accepts: false });
  tap(session, BELOW);
  await time.until(() => session.state.get().hasFailed);
  await service.dev('browser', { accepts: true });
  await time.until(() => !session.state.get().hasFailed);
  session.input.typingEvents.onTypingChange('好');
  expect(session.state.get().hasFailed).toBe(true);
  tap(session);
  session.input.typingEvents.onTypingChange('们');
  await waitForBrowser(({ texts }) => texts.boat === '你们');
});

test('text typed while the picture is missing is sent when the picture is back', async () => {
  const session = await takeControl(await openSession());
  tap(session);
  session.pictureEvents.onStatusChange('reconnecting');
  session.input.typingEvents.onTypingChange('Sea');
  expect(session.input.unsent.get()).toBe('Sea');
  session.pictureEvents.onStatusChange('live');
  session.pictureEvents.onFrame(SIZE);
  await waitForBrowser(({ texts }) => texts.boat === 'Sea');
});

test('a single failed poll is ignored, a second one interrupts control', async () => {
  const session = await openSession();
  await service.fail({ path: '/browser/frame', status: 500, times: 2 });
  const seen: boolean[] = [];
  const leave = session.state.subscribe(() => seen.push(derivePage(session.state.get()).canSend));
  await time.until(() => session.state.get().polling === 'failing');
  expect(seen).toEqual([false]);
  await time.until(() => derivePage(session.state.get()).canSend);
  leave();
});

test('in a mini app’s browser the user is always in control; the keyboard opens with a field and closes with a touch', async () => {
  const session = await openSession({
    chat: '',
    app: 'a0000000-0000-4000-8000-000000000001',
    isForMiniApp: true,
  });
  const { commands, input, state } = session;
  await time.until(() => state.get().page.active);
  await commands.openAddress(FORM);
  await time.until(() => state.get().page.url === FORM);
  tap(session);
  await time.until(() => state.get().isTyping);
  input.typingEvents.onTypingChange('Sea');
  expect(input.touchEvents.onPress()).toBe(false);
  expect([state.get().isTyping, calls.at(-1)]).toEqual([false, 'keyboard closed']);
});
