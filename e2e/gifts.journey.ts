/*
 * Gives credits from Anna to Ben in their room and checks that they move once, even if an answer
 * is lost or a claim and a return meet. app.dev brings about what the pages can't do by
 * themselves, such as a claim from elsewhere. Each test needs a new app, since give() waits for
 * the full 2,000 credits.
 */
import { SEEDED_ROOMS } from '@service/rooms/state';
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeEach(async () => {
  app = await runApp();
});
afterEach(() => app.close());

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const ROOM = `/rooms/${SEEDED_ROOMS.ben}`;

/**
 * Works once per app, as the balance is lower afterwards. It returns right after the press, so
 * callers wait for the outcome themselves.
 */
async function give(page: Page, amount: string) {
  await button(page, 'Add attachment').click();
  await button(page, 'Gift credits').click();
  await page.getByText('Available to give 2,000 Credits').waitFor();
  await page.getByLabel('Amount').fill(amount);
  await button(page, 'Send gift').click();
}

test('a gift whose answer was lost is told as sent, moves once, and is claimed', async () => {
  const anna = await app.open(ROOM);
  await app.dev('fail', { path: '/payment/gifts', method: 'POST', drop: 1 });
  await give(anna, '150');
  await anna.getByText('Gift sent').waitFor();
  // 2,000 − 150 = 1,850; a gift sent twice would leave 1,700.
  await anna.getByText('Available to give 1,850 Credits').waitFor();

  const ben = await app.open(ROOM, { account: 'ben@example.com' });
  await button(ben, /^Claim 150/).click();
  await ben.getByText('From Anna').waitFor();
  // The longer name opened the gift; this button claims it.
  await button(ben, 'Claim').click();
  await ben.getByText('Gift claimed').waitFor();
  await ben.getByText('Claimed', { exact: true }).waitFor();

  await button(anna, 'Back').click();
  await anna.getByText('Gifts · Claimed').waitFor();
  expect(await anna.getByText('150 Credits').count()).toBe(1);
});

test('a gift that is claimed and taken back at the same moment ends on one side only', async () => {
  const anna = await app.open(ROOM);
  await give(anna, '2000');
  await anna.getByText('Available to give 0 Credits').waitFor();
  await button(anna, 'Back').click();
  await button(anna, /^View gift/).click();
  await button(anna, 'Return').waitFor();
  // Holds the return back until the claim is made, so the claim comes first in every run.
  await anna.route('**/gifts/*/cancel', async (route) => {
    await app.dev('gift', { claim: true });
    await route.continue();
  });
  await button(anna, 'Return').click();
  await anna.getByText('Could not complete. Refresh and try again.').waitFor();
  await anna.getByText('Claimed', { exact: true }).waitFor();
  // The refused return must also bring the page up to date, which takes its button away.
  expect(await button(anna, 'Return').count()).toBe(0);
});

test('a gift that was claimed on another device of the account counts as claimed', async () => {
  await give(await app.open(ROOM), '150');
  const ben = await app.open(ROOM, { account: 'ben@example.com' });
  await button(ben, /^Claim 150/).click();
  // The page has to show the gift as unclaimed before it is claimed behind its back.
  await button(ben, 'Claim').waitFor();
  await app.dev('gift', { claim: true });
  await button(ben, 'Claim').click();
  await ben.getByText('Gift claimed').waitFor();
  await ben.getByText('Claimed', { exact: true }).waitFor();
});
