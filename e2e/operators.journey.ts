/*
 * Checks what operators can see of other accounts, and that others can't. The usage pages live in
 * a frame, while the Back button and the settings belong to the page around it, so the steps
 * change between the two. The first test walks down to a chat and back up; the second starts from
 * a friend's profile.
 */
import { SEEDED_ROOMS } from '@service/rooms/state';
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const OPERATOR = { account: 'otto@example.com' };
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

test('an operator finds a chat, downloads a file of it, and goes back step by step', async () => {
  const page = await app.open('/settings', OPERATOR);
  await press(page, 'Operations usage');
  const embedded = page.frameLocator('iframe');
  await embedded.getByRole('button', { name: /^Anna/ }).click();
  await embedded.getByRole('button', { name: 'Weather station' }).click();
  const download = page.waitForEvent('download');
  await embedded.getByRole('button', { name: /^Download harbour/ }).click();
  // The space, the ampersand and the Chinese characters must all survive the download.
  expect((await download).suggestedFilename()).toBe('harbour & 港口.pdf');
  await embedded.getByText('Shared').waitFor();

  // The browser's Back and the app's own button each undo one step: from the chat to Anna, to the
  // accounts, to the settings.
  await page.goBack();
  await embedded.getByRole('heading', { name: 'Anna' }).waitFor();
  await press(page, 'Back');
  await embedded.getByRole('heading', { name: 'Accounts' }).waitFor();
  await press(page, 'Back');
  await page.getByText('Settings').first().waitFor();
});

test('the profile of a friend leads operators to the account, and others see nothing of it', async () => {
  const otto = await app.open(`/rooms/${SEEDED_ROOMS.operator}`, OPERATOR);
  await otto.getByRole('button', { name: /Finn/ }).first().click();
  await press(otto, 'View usage details');
  await otto.frameLocator('iframe').getByRole('button', { name: 'Give 100 credits' }).click();
  // 100 credits given on top of 100 make 200.
  await otto.frameLocator('iframe').getByText('200 credits left').waitFor();

  const finn = await app.open('/admin-usage', { account: 'finn@example.com' });
  await finn.getByText('This account does not have access').waitFor();
  // Counting doesn't wait, so the refusal must be on screen first.
  expect(await finn.locator('iframe').count()).toBe(0);
});
