/*
 * Checks that a change of account leaves nothing of the former one on the page or in the browser's
 * storage, and that two windows share one session. The tests fill the app with Anna's data, sign
 * out, start `watchFor`, sign in as somebody else and expect an empty list at the end. They change
 * pages with `moveTo`, because a reload would empty the very memory that is under test. One
 * service runs for the whole file, so what a test changes there stays for the next ones.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp, TABLET } from './app';
import { becomes } from './becomes';
import { storedInBrowser, watchFor } from './browserTraces';
import { PIXEL_BASE64 } from './pixel';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

/** Texts, ids and pictures of Anna's account that nobody else may see. */
const OF_ANNA = ['Anna', 'anna', 'One of everything', 'Lisbon', 'Your parcel arrives', PIXEL_BASE64];

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first();
/**
 * Finds the picture by its bytes inside `src`, so it must be inlined as a data address.
 */
const picture = (page: Page) => page.locator(`[src*="${PIXEL_BASE64}"]`).first();

/**
 * Uploads from the test process with the token that the page has stored, so somebody must be
 * signed in. The open page isn't told of it and has to load the profile anew.
 */
async function givePicture(page: Page) {
  const token = await page.evaluate(() => localStorage.getItem('duriv.session.access'));
  await fetch(`${app.service.international}/api/me/profile`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
    body: JSON.stringify({ image: `data:image/png;base64,${PIXEL_BASE64}` }),
  });
}

/** Navigates without a reload, so that the app keeps its memory. */
async function moveTo(page: Page, path: string) {
  await page.evaluate((address) => {
    // The app patches `history.pushState` and would count this entry as an open sheet.
    History.prototype.pushState.call(history, { id: address }, '', address);
    // `pushState` fires no event by itself, so the app would not notice the new address without
    // this one.
    dispatchEvent(new PopStateEvent('popstate', { state: history.state }));
  }, path);
}

async function signOut(page: Page) {
  await moveTo(page, '/account-security');
  await button(page, 'Sign out').click();
  // The question adds a second "Sign out" further down in the document; `last()` takes that one.
  await page.getByRole('button', { name: 'Sign out', exact: true }).last().click();
  await button(page, 'Get code').waitFor();
}

async function signIn(page: Page, account: string) {
  await page.getByRole('tab', { name: 'Password Login' }).click();
  await page.getByLabel('Username / phone / email').fill(account);
  await page.getByLabel('Password', { exact: true }).fill('password1');
  await button(page, 'Sign in').click();
}

/**
 * Has no time limit of its own: if the text is never stored, only the limit of the test ends the
 * loop.
 */
async function untilStored(page: Page, text: string) {
  while (!(await storedInBrowser(page)).includes(text)) await page.waitForTimeout(200);
}

test('somebody else signs in and sees nothing of the account before', async () => {
  const page = await app.open('/', { size: TABLET });
  await givePicture(page);
  await page.goto(`${app.service.international}/profile`);
  await button(page, /^One of everything/).waitFor();
  await picture(page).waitFor();
  // Without this wait, an empty storage after the sign-out could simply mean that nothing had been
  // written yet.
  await untilStored(page, 'One of everything');

  // Her last answers arrive after she has signed out.
  await app.dev('fail', { path: '*', delayMs: 1000, times: 60 });
  await signOut(page);
  // Starts only when the sign-in form is up, since Anna's texts are rightly on the page until
  // then.
  const seen = await watchFor(page, OF_ANNA);
  // Longer than the delay of 1000 ms, so that answers held back during the sign-out have come in
  // before the storage is searched.
  await page.waitForTimeout(1500);
  const left = async () => {
    const stored = await storedInBrowser(page);
    // Returns the texts that were found, so a failure names them. "duriv.session" covers every key
    // that begins with it, such as "duriv.session.access".
    return [...OF_ANNA, 'duriv.session'].filter((text) => stored.includes(text));
  };
  await becomes(left, []);

  await signIn(page, 'owes@example.com');
  await page.getByText('Owes').first().waitFor();
  // Cut off from the service, the pages can only show what the browser still holds, which would
  // bring leftovers of Anna to light.
  await app.unplug();
  for (const place of ['Friends & team', 'Files & creations']) await button(page, place).click();
  await page.waitForTimeout(1000);
  await app.plugIn();
  await page.reload();
  await page.getByText('Owes').first().waitFor();
  expect(seen).toEqual([]);
});

/**
 * Maps a path to a text that Anna sees there. The last test step with these paths expects
 * "/model-keys" in the address, so that entry has to stay last.
 */
const PAGES_OF_ANNA = {
  '/mine': 'Count the birds',
  '/files': 'Heron sightings',
  '/friends': 'long distance chess',
  '/skills?scope=mine': 'Our newsletter',
  '/computers': 'Attic PC',
  '/computer-files': 'berths.csv',
  '/saved-logins': 'harbour.example.com',
  '/memory': 'Allergic to penicillin',
  '/model-keys': '••••x7Qe',
};

test('no page shows the next account what it showed before', async () => {
  const page = await app.open('/', { size: TABLET });
  await button(page, /^One of everything/).waitFor();
  for (const [path, text] of Object.entries(PAGES_OF_ANNA)) {
    await moveTo(page, path);
    await page.getByText(text).first().waitFor();
  }
  await signOut(page);
  const seen = await watchFor(page, Object.values(PAGES_OF_ANNA));
  await signIn(page, 'emil@example.com');
  await page.getByText('Emil').first().waitFor();

  await app.unplug();
  for (const path of Object.keys(PAGES_OF_ANNA)) {
    await moveTo(page, path);
    await page.waitForTimeout(300);
  }
  // Proves that the moves took effect; otherwise an empty list would say nothing about these
  // pages.
  expect(new URL(page.url()).pathname).toBe('/model-keys');
  await app.plugIn();
  expect(seen).toEqual([]);
});

test('who signs out hears before that what was not sent may be lost', async () => {
  const page = await app.open('/account-security');
  const warning = page.getByText(
    "What you haven't sent yet, and what mini-apps have saved here, may be lost.",
  );
  await button(page, 'Sign out').click();
  await page.getByText('Sign out?').waitFor();
  // `count()` doesn't wait, so the question must be on the page first for a zero to mean anything.
  expect(await warning.count()).toBe(0);
  await button(page, 'Cancel').click();

  await moveTo(page, '/chat');
  // Typed but not sent: this draft is what makes the warning appear the second time.
  await page.getByRole('textbox').last().fill('Not finished');
  await moveTo(page, '/account-security');
  await button(page, 'Sign out').click();
  await warning.waitFor();
});

test('windows of a browser share the sign-in and its end', async () => {
  const first = await app.open('/', { size: TABLET });
  // A page of the same context shares its `localStorage`, as a second window of one browser does.
  const second = await first.context().newPage();
  await second.goto(app.service.international);
  for (const page of [first, second]) await button(page, /^One of everything/).waitFor();

  // Both windows need new tokens, but the server accepts the refresh token only once.
  for (const page of [first, second]) {
    // The windows take turns, so the second needs new tokens after the first has already used up
    // the refresh token that both began with.
    await app.dev('fail', { path: '/memory', status: 401 });
    await moveTo(page, '/memory');
    await page.getByText('Allergic to penicillin').first().waitFor();
  }

  await signOut(first);
  // Nothing was pressed in the second window; the sign-out has to reach it from the first.
  await button(second, 'Get code').waitFor();
});
