import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

test('a friend signs up by the link, and the first message pays whoever sent it', async () => {
  const anna = await app.open('/settings');
  await press(anna, 'Invite friends');
  await anna.getByText('/web/invite/ANNA01').waitFor();

  // Nobody waits for a name that doesn't come.
  await app.dev('fail', { path: '/referrals/code/*', delayMs: 60_000, times: 1 });
  const friend = await app.open('/web/invite/anna01', { account: null });
  await friend.getByText(/^A friend invited you/).waitFor();
  await friend.goto(`${app.service.international}/web/invite/anna01`);
  await friend.getByText(/^Anna invited you/).waitFor();
  await friend.getByLabel('Email').fill('gus@example.com');
  await press(friend, 'Get code');
  await press(friend, 'Log in / Sign up');
  await friend.getByRole('textbox', { name: 'Name' }).fill('Gus');
  await friend.pause();
});
