import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const inCall = (page: Page) => page.frameLocator('iframe');

async function startCall(page: Page) {
  await button(page, 'Add attachment').click();
  await button(page, /^Video call/).click();
}

test('a video call starts in its chat only, and ends there, whichever way', async () => {
  const page = await app.open('/');
  await page.getByLabel('Ask or build anything…').fill('Hello');
  await button(page, 'Send').click();
  await page.getByText('Hello').first().waitFor();
  const chat = page.url();

  await startCall(page);
  await inCall(page).getByText('Lena').waitFor();
  await inCall(page).getByText('Busy').click();
  await page.getByText('All lines are busy').waitFor();
  const call = page.url();
  await inCall(page).getByText('End').click();
  await button(page, 'Add attachment').waitFor();
  expect(page.url()).toBe(chat);

  await startCall(page);
  await inCall(page).getByText('Lena').waitFor();
  await page.goBack();
  await button(page, 'Add attachment').waitFor();

  await page.goto(call);
  await button(page, 'Add attachment').waitFor();
  expect(await page.locator('iframe').count()).toBe(0);
});
