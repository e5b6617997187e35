import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
  await app.dev('speed', { characters_per_second: 2000 });
});
afterAll(() => app.close());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('a sign-in for the assistant’s browser is answered after a reload, in one of two windows, and the reply goes on', async () => {
  const page = await app.open('/');
  await page.getByLabel('Ask or build anything…').fill('demo sign-in');
  await button(page, 'Send').click();
  await page.getByLabel('Password').waitFor();
  await page.reload();
  const other = await app.open(new URL(page.url()).pathname + new URL(page.url()).search);
  await other.getByLabel('Password').waitFor();

  await page.getByLabel('Username').fill('anna');
  await page.getByLabel('Password').fill('a secret');
  await app.dev('fail', { path: '/browser/login-requests/*', method: 'POST', status: 500 });
  await button(page, 'Sign in').click();
  await page.getByText('Something went wrong. Please try again.').waitFor();

  // The answer of the other window comes too late, and takes nothing back.
  await other.getByLabel('Username').fill('ben');
  await other.getByLabel('Password').fill('another secret');
  await app.dev('fail', { path: '/browser/login-requests/*', method: 'POST', delayMs: 3000 });
  const sent = other.waitForRequest(/login-requests\//);
  const refused = other.waitForResponse((answer) => answer.status() === 409);
  await button(other, 'Sign in').click();
  await sent;
  await button(page, 'Sign in').click();
  await refused;
  for (const window of [page, other]) {
    await window.getByText('Sent to library.example.com').waitFor();
    await window.getByText('You have two books to bring back.').waitFor();
    expect(await window.getByLabel('Password').count()).toBe(0);
  }
});
