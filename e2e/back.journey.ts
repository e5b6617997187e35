/*
 * Checks that the browser's Back and the app's own "Back" agree with the history entries that
 * layers and pages leave. The first test opens things on top of each other and goes back step by
 * step to /legal, so one entry too many or too few would end at another address. The second does
 * the same for a single press after a reload.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const SAMPLES = '/chat/c0000000-0000-4000-8000-000000000004';

const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).first().click();
const layers = (page: Page) => page.getByRole('dialog');
const closed = (page: Page) => layers(page).waitFor({ state: 'detached' });

async function askForFiles(page: Page) {
  await page.getByLabel('Ask or build anything…').fill('demo files');
  await press(page, 'Send');
  await page.getByRole('link', { name: 'expired.pdf' }).waitFor();
  // "Stop" goes away when the answer is complete, so the chat no longer changes under the next
  // presses.
  await page.getByRole('button', { name: 'Stop', exact: true }).waitFor({ state: 'detached' });
}

test('Back closes what lies on top, one thing after the other, and only then leaves the page of a link', async () => {
  const page = await app.open('/legal');
  // Loads the chat as a link would, with /legal as the entry before it.
  await page.goto(app.service.international + SAMPLES);
  await askForFiles(page);

  await page.getByRole('link', { name: 'logbooks.zip' }).click();
  await press(page, /^2025/);
  await page.getByText('Up one level').waitFor();
  // The first Back only leaves the folder inside the archive; the second closes the layer itself.
  await page.goBack();
  await page.getByText('Up one level').waitFor({ state: 'detached' });
  await page.goBack();
  await closed(page);

  // A layer closed by its own button leaves no history entry behind.
  await press(page, 'More');
  await layers(page).waitFor();
  await page.keyboard.press('Escape');
  await closed(page);
  await press(page, 'More');
  await layers(page).waitFor();
  // Reloads with the menu still open. What that leaves in the history must not cost an extra Back
  // below.
  await page.reload();
  await press(page, 'Menu');
  await page.getByText('Files & creations').click();
  await page.getByPlaceholder('Search files').waitFor();
  await page.goBack();
  await page.getByRole('heading', { name: 'One of everything' }).waitFor();
  await page.goBack();
  await page.waitForURL('**/legal');
});

test('after a reload, a page leads back to the one that it was opened from, with one press', async () => {
  const page = await app.open('/settings');
  await press(page, 'Memory');
  await press(page, /^Running 3.5 km run every morning/);
  await layers(page).waitFor();
  await page.reload();
  // The dialog was open during the reload, yet this one press must reach the settings and not
  // merely the memory page without it.
  await press(page, 'Back');
  await page.waitForURL('**/settings');
  await page.getByText('Appearance').waitFor();
});
