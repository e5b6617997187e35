/*
 * Covers what surrounds the single pages: the first launch, links into the app, the way back, the
 * sign-in on the way to a page, dropped files and the title. The tests share one running app, and
 * several of them read the address of the page once something visible shows that it has arrived.
 * One test resets the server, so the tests after it can't count on sessions that were opened
 * before.
 */
import type { Page } from 'playwright-core';
import { PAGE_WITHOUT_APP, type RunningApp, runApp, TABLET } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

/**
 * Serves as the sign that the app is up and somebody is signed in. Addresses are read after it,
 * because `page.url()` doesn't wait.
 */
const menu = (page: Page) => page.getByRole('button', { name: 'Menu' });
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

test('the first launch welcomes, the next ones open a new chat', async () => {
  const page = await app.open('/', { onboarded: false });
  await press(page, 'Get started');
  await menu(page).waitFor();
  expect(new URL(page.url()).pathname).toBe('/assistant');
  // The same browser opens the app again; no 'Get started' is pressed this time, so the welcome
  // must not come back.
  await page.goto(app.service.international);
  await menu(page).waitFor();
});

test("the app's script comes compressed, and may be kept", async () => {
  const page = await app.open(PAGE_WITHOUT_APP);
  // Not awaited here: the wait has to be set up before the page loads, or the response could be
  // missed.
  const script = page.waitForResponse(/entry-.*\.js$/);
  await page.goto(app.service.international);
  expect((await script).headers()).toMatchObject({
    'content-encoding': 'gzip',
    'cache-control': expect.stringContaining('immutable'),
  });
});

test.each([
  ['/legal', '/assistant'],
  ['/today-tasks', '/mine'],
])('a link to %s opens its page, with the app behind it', async (link, behind) => {
  const page = await app.open(link);
  // The link was the first page opened, so there is no earlier page of the app to return to. Back
  // has to lead to the place that belongs behind it: `/today-tasks` to `/mine`.
  await press(page, 'Back');
  await menu(page).waitFor();
  expect(new URL(page.url()).pathname).toBe(behind);
});

test.each([
  ['/computer-screen', '/computer', 'Computer'],
  ['/rooms/nope', '/rooms/nope', 'This content is no longer available.'],
  ['/app-site/nope', '/app-site/nope', 'This content is no longer available.'],
])('%s names nothing that there is: that leads to %s', async (address, place, words) => {
  const page = await app.open(address);
  await page.getByText(words, { exact: true }).first().waitFor();
  // The address may change or stay: `/computer-screen` gives way to `/computer`, while
  // `/rooms/nope` remains and says that there is nothing.
  expect(new URL(page.url()).pathname).toBe(place);
});

test('a link to a chat that was deleted opens a new one, and says why', async () => {
  const page = await app.open('/assistant?id=c0000000-0000-4000-8000-00000000dead');
  await page.getByText('That chat no longer exists. Started a new one.').waitFor();
  await page.getByRole('heading', { name: 'New conversation' }).waitFor();
});

test('the back button of the browser leads through what was seen, chats too', async () => {
  const page = await app.open('/', { size: TABLET });
  const seen = (title: string) => page.getByRole('heading', { name: title, exact: true }).waitFor();
  // Waiting for each heading makes sure that one step is finished before the next begins; the
  // steps back below count on one entry for each.
  for (const name of ['Files & creations', 'One of everything', 'AI assistant']) {
    await page.getByRole('button', { name }).first().click();
    await seen(name);
  }
  await page.goBack();
  await seen('One of everything');
  await page.goBack();
  await seen('Files & creations');
  await page.goBack();
  await seen('New conversation');
});

test.each([
  ['nobody has signed in', null],
  ['the server has ended the session', 'anna@example.com'],
])('a link to a page of the account opens after the sign-in when %s', async (_, account) => {
  const page = await app.open('/legal', { account });
  // Ends the session on the server while the browser still holds its own. With `null` there is
  // none to end.
  if (account) await app.dev('reset');
  await page.goto(`${app.service.international}/project?id=5`);
  await page.getByRole('tab', { name: 'Password Login' }).click();
  await page.getByLabel('Username / phone / email').fill('anna_01');
  await page.getByLabel('Password', { exact: true }).fill('password1');
  await page.keyboard.press('Enter');
  await menu(page).waitFor();
  const { pathname, search } = new URL(page.url());
  // The query is compared too, as `/project` without its `id` would be another page.
  expect(pathname + search).toBe('/project?id=5');
});

test('a file that is dropped where nothing takes it leaves the app open', async () => {
  const page = await app.open('/settings');
  await press(page, 'Invite friends');
  const wouldLeave = await page.evaluate(() => {
    const dataTransfer = new DataTransfer();
    dataTransfer.items.add(new File(['text'], 'a.txt'));
    // `dispatchEvent` returns false when a handler has called `preventDefault`, which keeps the
    // browser from opening the file. That takes `cancelable`, and `bubbles` lets handlers further
    // up see the event.
    return document.body.dispatchEvent(
      new DragEvent('drop', { dataTransfer, bubbles: true, cancelable: true }),
    );
  });
  expect(wouldLeave).toBe(false);
});

test('the title counts what is unread, also what comes now', async () => {
  const page = await app.open('/');
  // The title "(3) Chats" gives 3, and one without a number in front gives 0.
  const unread = () => page.title().then((title) => Number(title.match(/^\((\d+)\) /)?.[1] ?? 0));
  await page.waitForFunction(() => document.title.startsWith('('));
  // Read after the number has appeared; a count taken earlier could be 0 while messages are
  // already waiting.
  const before = await unread();
  await app.dev('room-message', { text: 'Are you there?' });
  // With 3 before, this waits for "(4) ". The closing bracket keeps "(40) " from passing.
  await page.waitForFunction((next) => document.title.startsWith(`(${next}) `), before + 1);
});
