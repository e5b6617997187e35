/*
 * Covers what the user sees when credits or storage run short, and how storage is cleaned up. Each
 * test first puts the service into a state, such as a balance, a limit or a failing request, then
 * acts in the page and reads the outcome.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
// A fresh app for each test, since balances, limits and failures set in one would spoil the next.
beforeEach(async () => {
  app = await runApp();
});
afterEach(() => app.close());

/**
 * "exact" counts for plain strings, so "Delete" does not match "Delete (10 KB)". Regular
 * expressions ignore it.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

test('a reply refused for want of credits comes once there are some, and says what it has cost', async () => {
  await app.dev('balance', { preset: 'plan' });
  const page = await app.open('/chat/new');
  await button(page, /^Not enough credits/).waitFor();
  await page.getByRole('textbox').first().fill('demo image');
  await button(page, 'Send').click();
  await button(page, 'Invite friends for 100 credits').waitFor();
  // The card shows the same already.
  expect(await button(page, /^Not enough credits/).count()).toBe(0);

  await app.dev('balance', { preset: 'used80' });
  await button(page, 'Retry').click();
  // This reply costs more than the 20 % that are left.
  await button(page, /^You've reached your weekly limit/).waitFor();
  await button(page, 'Credits used').last().click();
  await page.getByText('Images ×1').waitFor();
  // Any cost from 20 to 29 credits will do.
  await page.getByText(/^This reply · 2\d credits$/).waitFor();
});

test('a screen reader is told how full a meter is', async () => {
  const page = await app.open('/usage/storage');
  const used = page.getByRole('progressbar', { name: 'Used', exact: true });
  // A meter at zero must still state its value: without the attribute nothing would match.
  await used.and(page.locator('[aria-valuenow="0"]')).waitFor();
});

test('a clean-up whose answer got lost is seen to be on', async () => {
  const page = await app.open('/usage/storage');
  await button(page, /^Auto cleanup/).click();
  // The preview of what would be deleted loads all the same.
  await app.dev('fail', { path: '/me/auto-cleanup', method: 'GET', status: 500 });
  await page.getByText('90 days', { exact: true }).click();
  await app.dev('fail', { path: '/me/auto-cleanup', method: 'PUT', drop: 1 });
  await button(page, 'Delete and turn on').click();
  await page
    .getByText(/^Every day, deletes what has been untouched for 90 days. Cleaned up so far: .*\b2 files/)
    .waitFor();
  // The change itself went through and just its answer was lost, so an error would tell the user
  // something untrue.
  expect(await page.getByText('Failed to save').count()).toBe(0);
});

test('a full storage says so to whoever brings a file', async () => {
  await app.dev('storage', { limit: 1000 });
  const page = await app.open('/chat/new');
  await button(page, 'Add attachment').click();
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Files').click();
  // The file has 8 bytes, so the notice is about the storage as a whole and not about its size.
  await (await chooser).setFiles({ name: 'a.txt', mimeType: 'text/plain', buffer: Buffer.from('Dear all') });
  await page.getByText('Storage is full').waitFor();
});

test('stored things are deleted together, and what could not be stays picked', async () => {
  const page = await app.open('/usage');
  await button(page, /^Storage/).click();
  await button(page, 'Select').click();
  for (const name of [/^Packing list/, /^A note that stays/, /^Deleted on another device/]) {
    await page.getByRole('checkbox', { name }).click();
  }
  await button(page, 'Delete (10 KB)').click();
  await page.getByText('Delete 3 items?').waitFor();
  // One deletion of the three is to fail, whichever comes first.
  await app.dev('fail', { path: '*', method: 'DELETE', drop: 1 });
  await button(page, 'Delete').last().click();
  // The two sentences are separated by white space of some kind, hence the "\s".
  await page.getByText(/^Deleted 2 items, freed 5.4 KB\s1 item couldn't be deleted. Try again.$/).waitFor();
  await page.getByText('1 selected').waitFor();
  expect(await page.getByText('Packing list').count()).toBe(0);
  // The 5.4 KB freed and the 5.1 KB still picked make up the 10 KB from before, rounded.
  await button(page, 'Delete (5.1 KB)').waitFor();
});
