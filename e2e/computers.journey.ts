import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('the assistant is seen at work on a computer, and goes on once the user has helped it there', async () => {
  const page = await app.open('/');
  await page.getByLabel('Ask or build anything…').fill('demo computer');
  await button(page, 'Send').click();
  await button(page, 'Take control').waitFor();
  await button(page, 'View screen').locator('img').first().waitFor();

  await button(page, 'I’m done').waitFor();
  await page.reload();
  await button(page, 'View screen').click();
  await page.waitForURL(/computer-screen\?device_id=device-mac/);
  await page.goBack();
  await button(page, 'I’m done').click();
  await page.getByText('Thank you. The form has been sent.').waitFor();
  expect(await button(page, 'I’m done').count()).toBe(0);
});
