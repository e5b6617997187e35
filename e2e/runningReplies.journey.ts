import type { Page } from 'playwright-core';
import { type RunningApp, runApp, TABLET } from './app';
import { becomes } from './becomes';
import { untilDone } from './untilDone';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
beforeEach(() => app.dev('speed', { characters_per_second: 300 }));
afterAll(() => app.close());

/** Creates a chat on another device and sends a message there. */
async function say(text: string): Promise<string> {
  const api = `${app.service.international}/api`;
  const call = async (path: string, body: object, token = '') => {
    const headers = { Authorization: `Bearer ${token}` };
    const answer = await fetch(api + path, { method: 'POST', headers, body: JSON.stringify(body) });
    return answer.json();
  };
  const { access_token } = await call('/login-with-password', {
    account: 'anna@example.com',
    password: 'password1',
  });
  const { id } = await call('/conversations', { title: '' }, access_token);
  await app.dev('say', { conversation: id, text });
  return id;
}

const row = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

test('the sidebar shows a reply that another device has asked for, its title and its end', async () => {
  const page = await app.open('/', { size: TABLET });
  await row(page, 'New chat').first().waitFor();
  await say('Boats in winter, demo slow');
  await row(page, 'Boats in winter, demo slow Replying').waitFor();
  await app.dev('speed', { characters_per_second: 60_000 });
  await row(page, /^Boats in winter, demo slow( .*unread.*)?$/).waitFor();
});

test('after ten minutes in the background the sidebar is right again at once', async () => {
  const page = await app.open('/', { size: TABLET });
  await page.clock.install();
  await row(page, 'New chat').first().waitFor();
  const setVisible = (state: 'visible' | 'hidden') =>
    page.evaluate((next) => {
      Object.defineProperty(document, 'visibilityState', { configurable: true, get: () => next });
      document.dispatchEvent(new Event('visibilitychange'));
    }, state);
  await say('demo slow, and leave');
  await row(page, /^demo slow, and leave Replying/).waitFor();

  await setVisible('hidden');
  await app.dev('speed', { characters_per_second: 100_000 });
  await page.clock.fastForward('10:00');
  await say('Meanwhile elsewhere');
  expect(await row(page, /^Meanwhile elsewhere/).count()).toBe(0);

  const feeds: string[] = [];
  page.on('request', (request) => {
    if (request.url().includes('/session/events?')) feeds.push(request.url());
  });
  await setVisible('visible');
  await row(page, /^Meanwhile elsewhere/).waitFor();
  await row(page, /^demo slow, and leave Replying/).waitFor({ state: 'detached' });
  // The token is renewed first.
  await becomes(async () => feeds.length, 1);
  await untilDone(page);
  expect(feeds).toHaveLength(1);
});
