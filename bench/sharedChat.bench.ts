/*
 * Shares a long conversation publicly and measures the work the page does to show it, for 2,000
 * messages against 50. A route handler and the measuring loop share `before`: the handler notes
 * the work done so far when the conversation is requested, and the loop subtracts it once the chat
 * stands.
 */
import type { Page } from 'playwright-core';
import { PAGE_WITHOUT_APP, type RunningApp } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { withApp } from './withApp';

const ROUNDS = 8;
/** Time in which the app starts and draws ahead. */
const CALM_MS = 1000;

async function shareChat(app: RunningApp, page: Page, messages: number): Promise<string> {
  const made = await app.dev('long-chat', { messages });
  // The token comes from the page's own storage, so the page must already be open on the app with
  // a session.
  const token = await page.evaluate(() => localStorage.getItem('duriv.session.access'));
  const answer = await fetch(
    `${app.service.international}/api/conversations/${Reflect.get(Object(made), 'conversation')}/share`,
    {
      method: 'POST',
      headers: { Authorization: `Bearer ${token}` },
      body: JSON.stringify({ scope: 'conversation', access: 'public' }),
    },
  );
  const link = await answer.json();
  return `${app.service.international}/shared-chat?token=${link.token}`;
}

/** CPU time of the page in ms, so that other programs on the machine don't count. */
async function watchWork(page: Page): Promise<() => Promise<number>> {
  const browser = await page.context().newCDPSession(page);
  await browser.send('Performance.enable', { timeDomain: 'threadTicks' });
  return async () => {
    const { metrics } = await browser.send('Performance.getMetrics');
    // The metric is in seconds, hence the factor. A missing one becomes NaN, which carries through
    // to the ratio instead of passing for no work.
    return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN);
  };
}

async function openingRatio() {
  return withApp(async (app) => {
    const page = await app.open(PAGE_WITHOUT_APP);
    const workOf = await watchWork(page);
    let before = 0;
    await page.route('**/share/conversation/**', async (route) => {
      // Holds the request back until the start of the app has calmed down, so that this work lands
      // in `before`.
      await page.waitForTimeout(CALM_MS);
      before = await workOf();
      await route.continue();
    });
    const links = [await shareChat(app, page, 50), await shareChat(app, page, 2000)];
    const least = links.map(() => Number.POSITIVE_INFINITY);
    for (let round = 0; round < ROUNDS; round += 1) {
      for (const [place, link] of links.entries()) {
        await page.goto(link);
        await page.getByText('What happened on day 2?').waitFor();
        await page.waitForTimeout(CALM_MS);
        // With 900 ms at the request and 1,100 ms at the end, the round counts 200 ms.
        least[place] = Math.min(least[place] ?? 0, (await workOf()) - before);
      }
    }
    const [short = 1, long = Number.POSITIVE_INFINITY] = least;
    return long / short;
  });
}

const benches: Bench[] = [
  { name: 'opening a shared chat of 2,000 messages against one of 50', limit: 1.5, run: openingRatio },
];

export default benches;
