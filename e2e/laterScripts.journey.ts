/*
 * Cuts the connection or fails single scripts, and checks that screens, icons, the picture viewer
 * and texts that load later still come, or say that they can't. Routes and waits are set up before
 * the navigation that they concern, since the scripts are asked for at once.
 */
import { SEEDED_LINKS } from '@service/sharing/seededLinks';
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { failUntilTapped } from './failUntilTapped';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
// The app is shared, so a test that ends unplugged, even by failing, must not leave the next one
// offline.
afterEach(() => app.plugIn());
afterAll(() => app.close());

const LATER_SCREENS = '**/everyScreen-*.js';
const composer = (page: Page) => page.getByPlaceholder('Ask or build anything…');

async function openSettings(page: Page) {
  await page.getByRole('button', { name: 'Menu' }).click();
  await page.getByRole('button', { name: /Settings$/ }).click();
}

test('after the first screen, others open without a connection', async () => {
  const page = await app.open('/onboarding');
  const lazyScreens = page.waitForResponse(LATER_SCREENS);
  await page.goto(app.service.international);
  // A response counts as come with its headers; finished() waits for the whole script, without
  // which unplugging could cut it off.
  await (await lazyScreens).finished();
  await app.unplug();
  await openSettings(page);
  await page.getByText('Appearance').waitFor();
});

test('a menu that is opened without a connection has all its icons', async () => {
  const page = await app.open();
  await page.getByRole('button', { name: 'Menu' }).click();
  const chat = page.getByRole('button', { name: /^Birthday speech/ }).first();
  await chat.waitFor();
  await app.unplug();
  await chat.click({ button: 'right' });
  const entries = page.getByRole('dialog').last().getByRole('button');
  await entries.getByText('Select').waitFor();
  // Lists the texts of entries without an icon, so a failure names them. It doesn't wait, hence
  // the wait for an entry before it.
  expect(await entries.filter({ hasNot: page.locator('svg') }).allInnerTexts()).toEqual([]);
});

test.each([
  ['a screen', LATER_SCREENS, '/settings', 'Appearance'],
  ['the first screen of a signed-in user', '**/accountScripts-*.js', '/', /^Welcome back/],
])('%s that can not be fetched says so, and opens with another try', async (_, scripts, address, words) => {
  // This page loads no scripts: cached ones would load without a network.
  const page = await app.open('/build.json');
  // Must precede the navigation, or the script would load before it can fail.
  await failUntilTapped(page, scripts, (route) => route.abort());
  await page.goto(`${app.service.international}${address}`);
  await page.getByText('Failed to load').waitFor();
  await page.getByRole('button', { name: 'Retry' }).click();
  await page.getByText(words).first().waitFor();
});

test('who taps a picture of a shared chat before the viewer has come gets to see it', async () => {
  const page = await app.open('/build.json', { account: null });
  await failUntilTapped(page, '**/linkScripts-*.js', (route) => route.abort());
  await page.goto(`${app.service.international}/web/s/${SEEDED_LINKS.chat.open}`);
  await page.getByRole('button', { name: 'garden.jpg' }).click();
  // Close exists only once the viewer has opened, and the picture isn't tapped a second time for
  // it.
  await page.getByRole('button', { name: 'Close' }).click();
  await page.getByText('Thank you!').waitFor();
});

test('a page waits for the texts of its language, and never shows English first', async () => {
  const page = await app.open('/onboarding', { language: 'ja' });
  // Holds the Japanese texts back for a second, in which a page that didn't wait would show
  // English.
  await page.route('**/ja-*.js', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    await route.continue();
  });
  await page.goto(app.service.international);
  // The first text that isn't blank is the one judged, so it must hold hiragana already.
  await page.waitForFunction(() => document.body.innerText.trim());
  expect(await page.locator('body').innerText()).toMatch(/[ぁ-ん]/);
  // innerText leaves out placeholders, so the English one is looked for separately.
  expect(await composer(page).count()).toBe(0);
});
