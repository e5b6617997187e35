/*
 * Takes servers or the network away from an open app and checks what it says and how it recovers
 * without the user's help. Two kinds of loss are kept apart: unplug and the origin switch act on
 * the server side, while setOffline cuts off the browser. Each test first waits for something of
 * the working app before it cuts the connection.
 */
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
// A cut connection must not outlast its journey.
afterEach(() => app.plugIn());
afterAll(() => app.close());

test('the app opens, says when the server is away, and recovers by itself', async () => {
  const page = await app.open('/');
  await page.getByRole('button', { name: 'Menu' }).waitFor();

  await app.unplug();
  await page.getByText('Connecting…').waitFor();

  // The notice goes away by itself, as the next line expects, so the wait for it starts together
  // with the reconnection and not after it.
  await Promise.all([page.getByText('Back online').waitFor(), app.plugIn()]);
  await page.getByText('Back online').waitFor({ state: 'detached' });
});

test('a device without a network says so, until it has one again', async () => {
  const page = await app.open('/');
  await page.getByRole('button', { name: 'Menu' }).waitFor();

  await page.context().setOffline(true);
  await page.getByText('No internet connection').waitFor();

  await Promise.all([page.getByText('Back online').waitFor(), page.context().setOffline(false)]);
  await page.getByText('Back online').waitFor({ state: 'detached' });
});

test('a room that was never opened here says so without a network, and is read once that is back', async () => {
  const page = await app.open('/');
  await page.getByRole('button', { name: 'Menu' }).click();
  // Several buttons may begin with "Ben"; the first one is taken.
  const room = page.getByRole('button', { name: /^Ben/ }).first();
  await room.waitFor();
  await page.context().setOffline(true);
  await page.getByText('No internet connection').waitFor();
  await room.click();
  await page.getByText('Failed to load').waitFor();
  await page.getByRole('button', { name: 'Retry' }).waitFor();

  await page.context().setOffline(false);
  // Nobody presses Retry: the return of the network alone has to load the messages.
  await page.getByText('Are you coming on Friday?').last().waitFor();
  await page.getByText('Failed to load').waitFor({ state: 'detached' });
});

test('a terminal that was opened without a connection appears once there is one', async () => {
  const page = await app.open('/computers');
  await page.getByText('Harbour server').waitFor();
  await app.unplug();
  await page.getByText('Harbour server').click();
  await page.getByText('Failed to load').waitFor();
  await app.plugIn();
  // The terminal is drawn in a frame of its own, which page.getByText would not look into.
  await page.frameLocator('iframe').getByText('Welcome to Harbour server.').waitFor();
});

test('when one of the two servers is gone, the app goes on with the other, and comes back', async () => {
  const page = await app.open('/');
  const openChat = async (title: string) => {
    await page.getByRole('button', { name: 'Menu' }).click();
    await page.getByRole('button', { name: title }).click();
    await page.getByRole('heading', { name: title }).waitFor();
  };
  await page.getByRole('button', { name: 'Menu' }).waitFor();
  await app.dev('origin', { port: 'international', up: false });
  // The app compares its chats with the server at most once in some seconds.
  await openChat('One of everything');

  // Puts the page's clock a minute ahead, so that the next comparison is due without waiting for
  // it.
  await page.clock.setSystemTime(Date.now() + 60_000);
  // The first server comes back before the second one goes, so one of them is up at every moment.
  await app.dev('origin', { port: 'international', up: true });
  await app.dev('origin', { port: 'mainland', up: false });
  await openChat('Dinner on Friday');
});

test('a server that never answers is left, and what waits for it comes along', async () => {
  const page = await app.open('/onboarding');
  const silent = (url: URL) => url.origin === app.service.international && url.pathname.startsWith('/api/');
  // A handler that neither answers nor aborts leaves the request hanging, unlike a server that is
  // down and fails quickly. Only paths under /api/ hang, so the page itself still loads.
  await page.route(silent, () => {});
  await page.goto(app.service.international);
  await page.getByRole('button', { name: 'Menu' }).click();
  await page.getByRole('button', { name: 'One of everything' }).waitFor();
});
