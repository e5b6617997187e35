import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('what is said stands in the message, and can be sent at once', async () => {
  const page = await app.open('/');
  const message = page.getByLabel('Ask or build anything…');
  await message.fill('Well:');
  await button(page, 'Voice input').click();
  await page.waitForTimeout(1500);
  await button(page, 'Stop recording').click();
  await button(page, 'Voice input').waitFor();
  expect(await message.inputValue()).toBe('Well: How many boats are in the harbour today?');

  await message.fill('');
  await button(page, 'Voice input').click();
  await page.waitForTimeout(1500);
  await page.keyboard.press('Escape');
  await button(page, 'Voice input').waitFor();
  expect(await message.inputValue()).toBe('How many boats are in the harbour today?');

  await message.fill('');
  await button(page, 'Voice input').click();
  await page.waitForTimeout(1500);
  await button(page, 'Send').click();
  await page.getByText('How many boats are in the harbour today?').first().waitFor();
  expect(await message.inputValue()).toBe('');
});
