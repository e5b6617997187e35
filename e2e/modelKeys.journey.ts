/*
 * Follows a user's own API key through one long test: it is refused, then saved, given two models,
 * used in a chat, deleted, and missed by that same chat. The browser's storage is searched twice
 * for the secret part, after saving and after signing out. The order matters, as each step builds
 * on the one before.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { storedInBrowser } from './browserTraces';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
beforeEach(() => app.dev('speed', { characters_per_second: 20_000 }));
afterAll(() => app.close());

/**
 * Both keys typed below begin with this, so a search for it finds either one, while the ending
 * 7f3Q may be kept and shown.
 */
const SECRET = 'sk-or-lighthouse';
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last();

test('a chat runs on a key of the user’s own, of which the device keeps only the end', async () => {
  const page = await app.open('/settings', { account: 'cleo@example.com' });
  await button(page, 'API keys').click();
  await button(page, 'OpenRouter').click();
  const field = page.getByLabel('API key', { exact: true });
  await field.fill(`${SECRET}-bad`);
  await button(page, 'Save').click();
  await page.getByText('The provider rejected this key').waitFor();
  await field.fill(`${SECRET}-7f3Q`);
  // The key is saved, but the answer is lost: a user who tried again would save it twice.
  await app.dev('fail', { path: '/model-keys', method: 'POST', drop: 1 });
  await button(page, 'Save').click();
  await page.getByRole('heading', { name: 'OpenRouter ••••7f3Q' }).waitFor();
  await page.getByRole('checkbox', { name: 'mistral-large-4' }).click();
  await page.getByPlaceholder('Search or enter a model ID').fill('own/model');
  await button(page, 'Add “own/model”').click();
  await page.getByRole('checkbox', { name: 'own/model', checked: true }).waitFor();
  await button(page, 'Back').click();
  // One model was ticked in the list and one typed in, which makes two.
  await button(page, 'OpenRouter ••••7f3Q · 2 models').waitFor();
  expect(await storedInBrowser(page)).not.toContain(SECRET);

  await page.goto(`${app.service.international}/`);
  await button(page, /^Choose model/).click();
  await page.getByRole('radio', { name: /^own\/model/ }).click();
  const composer = page.getByLabel('Ask or build anything…');
  await composer.fill('Hello');
  await button(page, 'Send').click();
  await page.getByText('This is own/model, on a key of your own.').waitFor();
  // Kept so that the same chat can be opened again once its key is gone.
  const chat = page.url();

  await page.goto(`${app.service.international}/model-keys`);
  await button(page, /^OpenRouter ••••7f3Q/).click();
  await button(page, 'Delete key').click();
  await button(page, 'Delete').click();
  await page.getByText('Your keys').waitFor({ state: 'detached' });
  await page.goto(chat);
  await composer.fill('Are you still there?');
  await button(page, 'Send').click();
  await page.getByText('The API key of this model was deleted.').waitFor();

  await page.goto(`${app.service.international}/account-security`);
  await button(page, 'Sign out').click();
  await button(page, 'Sign out').click();
  // The storage is searched only when the sign-in screen is there, so that signing out has got
  // that far.
  await button(page, 'Get code').waitFor();
  expect(await storedInBrowser(page)).not.toContain(SECRET);
});
