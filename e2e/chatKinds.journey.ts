import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
beforeEach(() => app.dev('speed', { characters_per_second: 2000 }));
afterAll(() => app.close());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const composer = (page: Page) => page.getByLabel('Ask or build anything…');

async function ask(page: Page, text: string) {
  await composer(page).fill(text);
  await button(page, 'Send').click();
}

test('questions are answered in their place, while a reply waits and after it', async () => {
  const page = await app.open('/');
  await ask(page, 'demo ask');
  await page.getByRole('radio', { name: 'By boat' }).click();
  await button(page, 'Send').click();
  await page.getByText('Then we go like this: By boat.').waitFor();
  await button(page, 'Questions, Info collected').waitFor();
  // The reply is over.
  await button(page, 'Copy').waitFor();

  await ask(page, 'demo ask later');
  await page.getByRole('radio', { name: 'On foot' }).click();
  await page.getByRole('checkbox', { name: 'Gardens' }).click();
  await button(page, 'Next').click();
  await page.getByRole('radio', { name: 'At nine' }).click();
  await button(page, 'Send').last().click();
  await button(page, 'Questions, Info collected').nth(1).waitFor();
  // What was chosen stands with the question, not in a message of its own.
  expect(await page.getByText('What do you want to see?').count()).toBe(0);
});
