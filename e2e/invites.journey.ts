/*
 * Follows an invite link from Anna's settings to a new account and back to her rewards, then opens
 * it with accounts that exist already. The pages of the inviting and the invited person are open
 * together, and Anna's is reloaded before each look at her rewards. The link shows capitals but is
 * opened in small letters, so case must not matter.
 */
import type { Page } from 'playwright-core';
import { PAGE_WITHOUT_APP, type RunningApp, runApp } from './app';
import { becomes } from './becomes';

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

  // The page doesn't wait for the name of the inviting friend.
  const friend = await app.open(PAGE_WITHOUT_APP, { account: null });
  // A handler that does nothing leaves the request without an answer. It is set on a page without
  // the app, before anything can ask for the name.
  await friend.route('**/referrals/code/*', () => {});
  await friend.goto(`${app.service.international}/web/invite/anna01`);
  await friend.getByText(/^A friend invited you/).waitFor();
  await friend.unroute('**/referrals/code/*');
  await friend.goto(`${app.service.international}/web/invite/anna01`);
  await friend.getByText(/^Anna invited you/).waitFor();
  await friend.getByLabel('Email').fill('gus@example.com');
  await press(friend, 'Get code');
  await friend.getByText('Dev mode').waitFor();
  await press(friend, 'Log in / Sign up');
  await press(friend, 'Agree and continue');
  await friend.getByLabel('Name', { exact: true }).fill('Gus');
  await press(friend, 'Done');

  await anna.reload();
  await anna.getByText('Gus').waitFor();
  // One reward is there before Gus writes and two after it, so his first message must bring the
  // second.
  const rewards = () => anna.getByText('+100').count();
  await becomes(rewards, 1);
  await friend.getByLabel('Ask or build anything…').fill('Hello');
  await press(friend, 'Send');
  await friend.getByText('This machine has no model of its own').waitFor();
  await anna.reload();
  await anna.getByText('Rewards left this month: 2').waitFor();
  await becomes(rewards, 2);
});

test('whoever has an account is led to the own link instead', async () => {
  const anna = await app.open('/web/invite/anna01');
  await anna.getByText('This is your invite link').waitFor();
  // Ben is told why he gets nothing, and is shown his own link.
  const ben = await app.open('/web/invite/anna01', { account: 'ben@example.com' });
  await ben.getByText('Invite rewards are for new accounts').waitFor();
  await ben.getByText('/web/invite/BEN01').waitFor();
});
