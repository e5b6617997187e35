/*
 * Tests input and commands through a real channel and control against a test service, including a
 * connection that breaks midway. Each test takes over the browser with a new client and waits for
 * the socket, so its first input doesn't go by request. Results are read from the merged browser
 * state, the reported failures or the page itself. Commands run through the control's queue, so
 * awaiting one also waits for the input before it.
 */
import { startClient, until } from '@test/accountClient';
import { liveService } from '@test/liveService';
import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';

const service = liveService();
// Set before `takeOver` loads the channel module, which is imported above only as a type.
Reflect.set(globalThis, 'WebSocket', require('ws'));

type Modules = typeof import('./browserChannel') & typeof import('./browserControl');
type Page = BrowserState & { texts: Record<string, string> };

const FORM = 'https://harbour.example.com/order';
const FIELD = { x: 640, y: 190 };
const readPage = async (): Promise<Page> =>
  (await fetch(`${service.origins().international}/dev/browser`)).json();

async function takeOver() {
  const { api, leave } = await startClient(service.origins().international, undefined, { follows: false });
  const { createBrowserChannel, createBrowserControl }: Modules = {
    ...require('./browserChannel'),
    ...require('./browserControl'),
  };
  const addresses: typeof import('@/api/addresses/liveFrames') = require('@/api/addresses/liveFrames');
  await api.browserFrame(-1, 0, null, { chat: 'c', prepare: true });
  const url = async () => addresses.liveFrameUrls({ kind: 'cloud' }).control ?? '';
  const channel = createBrowserChannel({ url });
  const state: { now: BrowserState; failures: string[] } = { now: {}, failures: [] };
  const control = createBrowserControl({
    post: (events) => api.browserInput(events),
    channel: () => channel,
    onState(next) {
      // A reply may hold only some fields, so merging keeps earlier ones such as `tabs` or
      // `drag_areas`.
      state.now = { ...state.now, ...next };
    },
    onFailure: (what) => state.failures.push(what),
  });
  return {
    ...control,
    api,
    channel,
    state,
    async leave() {
      // Comes first, because disposing may still send a release over the channel or by request.
      await control.dispose();
      channel.close();
      leave();
    },
  };
}

let browser: Awaited<ReturnType<typeof takeOver>>;
beforeEach(async () => {
  browser = await takeOver();
  await until(browser.channel.ready);
});
afterEach(async () => {
  await browser.leave();
  await service.reset();
});

test('taps and text fill in a form, also while the connection breaks', async () => {
  const { input, run, api, state } = browser;
  await run(() => api.browserOpen(FORM));
  input({ t: 'click', ...FIELD });
  input({ t: 'text', text: 'Sea' });
  await until(() => state.now.editable_focused);
  // Without this, the cut could lose the text that was just sent, and a failure would be reported.
  await browser.channel.drained();
  await service.dev('browser', { cut: true });
  await until(() => !browser.channel.ready());
  input({ t: 'text', text: 'gullx' });
  // Removes the "x", so "Sea" from the socket and "gull" from requests make "Seagull". A lost,
  // repeated or reordered event would show in the field.
  input({ t: 'key', key: 'Backspace' });
  await run(() => api.browserTab('new'));
  expect(state.now.tabs).toHaveLength(2);
  await run(() => api.browserTab('activate', state.now.tabs?.[0]?.id));
  expect([(await readPage()).texts, state.failures]).toEqual([{ boat: 'Seagull' }, []]);
});

test('a slider follows a drag, and jumps back if the connection breaks during it', async () => {
  const { input, run, api, state } = browser;
  await run(() => api.browserOpen('https://harbour.example.com/check'));
  const [left = 0, top = 0, width = 0] = state.now.drag_areas?.[0] ?? [];
  const at = (part: number) => ({ x: left + part * width, y: top + 20 });
  input({ t: 'down', ...at(0) });
  input({ t: 'move', ...at(0.5) });
  await browser.channel.drained();
  await service.dev('browser', { cut: true });
  await until(() => !browser.channel.ready());
  // The drag began on the broken socket, so its end goes by request. It must not count as a
  // finished drag: the page stays the same.
  input({ t: 'move', ...at(1) });
  input({ t: 'up', ...at(1) });
  await run(() => api.browserFrame(-1, 0));
  expect(state.now.url).toContain('/check');

  // The same drag without a break reaches the end of the slider and opens the next page.
  for (const [t, part] of [['down', 0] as const, ['move', 0.5] as const, ['up', 1] as const])
    input({ t, ...at(part) });
  await run(() => api.browserFrame(-1, 0));
  expect(state.now.url).toContain('/berths');
});

test('refused input is reported', async () => {
  await service.dev('browser', { accepts: false });
  browser.input({ t: 'text', text: 'a' });
  // Text counts as typing, so the failure is "input" and not "scroll".
  expect(await until(() => browser.state.failures[0])).toBe('input');
});
