/*
 * Checks when an urgent new version may reload an open page: readers get their place and draft
 * back, while somebody who is typing or waiting for a code is left alone. `makeUrgent` triggers
 * the update through the service, so listeners for `load` are set up before it, or a quick reload
 * could be missed. The service is reset before each test.
 */
import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { becomes } from './becomes';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());
beforeEach(async () => {
  await app.dev('reset');
  // `runApp` switches the news off just once, at the start, so it is done again after each reset.
  await app.dev('news', { on: false });
});

const PATH = `/chat/${SEEDED_CHATS.long}`;
const composer = (page: Page) => page.getByPlaceholder('Ask or build anything…');
const poster = (page: Page) => page.getByText('Important update');

async function readWithDraft(draft: string) {
  const page = await app.open(PATH);
  await composer(page).fill(draft);
  return page;
}

async function makeUrgent() {
  await app.dev('build');
  await app.dev('urgent');
}

test('an urgent version comes while somebody reads and taps: the page and what was written are there again', async () => {
  const page = await readWithDraft('What goes with ');
  const loaded = page.waitForEvent('load');
  // Taps every 100 ms while the poster is up: unlike typing, they must not hold off the reload.
  // The interval ends with the page that it runs in.
  await page.evaluate(() => {
    const isPoster = () => document.body.innerText.includes('Important update');
    setInterval(
      () => isPoster() && document.body.dispatchEvent(new Event('pointerdown', { bubbles: true })),
      100,
    );
  });
  await makeUrgent();
  await loaded;
  await page.getByText('What goes with trout? (150)').waitFor();
  expect(new URL(page.url()).pathname).toBe(PATH);
  await becomes(() => composer(page).inputValue(), 'What goes with ');
});

test('whoever goes on writing keeps the page, and every letter', async () => {
  const page = await readWithDraft('What goes with ');
  // Counts from zero here, because `open` has already waited for the first load.
  let loads = 0;
  page.on('load', () => {
    loads += 1;
  });
  // The poster is shown for little more than a second.
  const written = page.evaluate(async () => {
    // Looks once per frame inside the page, since calls from the test could come too late for so
    // short a poster.
    while (!document.body.innerText.includes('Important update')) await new Promise(requestAnimationFrame);
    // `execCommand` inserts text without any key event, so the key press that tells the app of
    // typing is sent separately.
    document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key: 'l', bubbles: true }));
    document.execCommand('insertText', false, 'leeks?');
  });
  await makeUrgent();
  await written;
  // Once the poster is gone the decision has been made, and only then does a count of zero loads
  // mean that the page was kept.
  await poster(page).waitFor({ state: 'detached' });
  expect(await composer(page).inputValue()).toBe('What goes with leeks?');
  expect(loads).toBe(0);
});

test('it waits while the code for a new e-mail address is fetched from elsewhere', async () => {
  const page = await app.open('/account-security-edit?kind=email', { account: 'ben@example.com' });
  await page.getByRole('textbox', { name: 'Email' }).fill('benjamin@example.com');
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByText('Code sent to b***@example.com').waitFor();
  // Without focus in a field, it can't be typing that holds the reload off, only the open question
  // for the code.
  await page.evaluate(() => (document.activeElement as HTMLElement | null)?.blur());

  // A second browser shows when the update has gone out: after its reload, the first page must
  // still be at the same step.
  const reader = await app.open(PATH);
  const loaded = reader.waitForEvent('load');
  await makeUrgent();
  await loaded;
  await page.getByLabel('6-digit code').fill('123456');
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByText('Verify your new contact').waitFor();
});
