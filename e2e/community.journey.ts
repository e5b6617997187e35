/*
 * Lets users meet in the community feed: one blocks another, and one scrolls far down, leaves and
 * comes back. Unlike a shared app for the whole run, each test gets a newly started one, so the
 * block and the delayed answers of the first test do not reach the second.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { becomes, comesToRest } from './becomes';

let app: RunningApp;
beforeEach(async () => {
  app = await runApp();
});
afterEach(() => app.close());

const FEED = '/friends?tab=community';
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

test('somebody blocked is gone at once, on both sides', async () => {
  const anna = await app.open(FEED);
  const cleo = await app.open(FEED, { account: 'cleo@example.com' });
  await anna.getByText('No filter.').first().waitFor();
  // Slow answers show that the posts disappear before the feed is read again.
  await app.dev('fail', { path: '/community/feed', times: 5, delayMs: 5000 });

  await button(anna, 'Cleo').first().click();
  await anna.getByText(/\d+ posts$/).waitFor();
  await button(anna, 'Block').click();
  await anna.getByText('Block', { exact: true }).last().click();
  await anna.getByText('Block Cleo?').waitFor();
  // The last button of this name is the one in the question that has just opened, not the one
  // beneath it.
  await button(anna, 'Block').last().click();
  await anna.getByText('No one found').waitFor();
  await anna.goBack();
  await anna.getByText('A guide for guests').first().waitFor();
  expect(await anna.getByText('No filter.').count()).toBe(0);

  // The other side is checked as well: Cleo searches for the one who blocked her and must find
  // nobody.
  await cleo.getByRole('textbox').fill('anna');
  await cleo.getByRole('tab', { name: 'People' }).click();
  await cleo.getByText('No one found').waitFor();
});

test('the feed goes on where a slow browser never rests, stays where it was read, and a post becomes a request', async () => {
  const page = await app.open(FEED);
  // Such a script runs only in documents loaded afterwards, which is why the page is opened once
  // more below.
  await page.addInitScript(() => {
    // Stands in for a browser that is never idle: a callback with a timeout of 2000 runs after
    // 2000 ms, one without a timeout never runs. Loading that relies on idle time alone would stop
    // here.
    window.requestIdleCallback = (run, { timeout } = {}) => (timeout ? Number(setTimeout(run, timeout)) : 0);
  });
  await page.goto(app.service.international + FEED);
  const late = page.getByText('When is the water calm? (3)');
  await page.getByText('When is the water calm?').first().hover();
  // The post is not in the document at first. It comes only as scrolling makes the feed load more.
  while (!(await late.count())) {
    await page.mouse.wheel(0, 1500);
    await page.waitForTimeout(100);
  }
  await late.scrollIntoViewIfNeeded();
  const height = async () => (await late.boundingBox())?.y;
  // The place is noted only after the post has stopped moving; otherwise the later comparison
  // would use a passing value.
  const place = await comesToRest(height, 500);

  await page.getByRole('tab', { name: /^Friends/ }).click();
  await button(page, /^Finn/).waitFor();
  await page.getByRole('tab', { name: 'Community' }).click();
  await late.waitFor();
  await becomes(height, place);

  await button(page, 'Make one').last().click();
  await page.getByText(/^Make me one like this work: /).waitFor();

  await page.goBack();
  await late.click();
  await button(page, 'Ask QEL AI').last().click();
  await page.getByText(/^Take a look at this /).waitFor();
  await page.goBack();
  // Going back from the request must lead to the opened post, not to the feed.
  await page.waitForURL('**/community/*');
});
