import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { buildForBrowser } from '../scripts/webBuild';

const ROUNDS = 8;

/** A link to a chat of so many messages, for everybody. */
async function shareChat(app: RunningApp, page: Page, messages: number): Promise<string> {
  const made = await app.dev('long-chat', { messages });
  const token = await page.evaluate(() => sessionStorage.getItem('duriv.session.access'));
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

/** Notes in the page when the first messages stand there: waiting from outside looks too seldom. */
const noteFirstMessages = (page: Page) =>
  page.addInitScript(() => {
    const watcher = new MutationObserver(() => {
      if (!document.body?.textContent.includes('What happened on day 2?')) return;
      watcher.disconnect();
      requestAnimationFrame(() => Reflect.set(window, 'shownAt', performance.now()));
    });
    watcher.observe(document, { childList: true, subtree: true });
  });

/** From the question for the share until its first messages can be read. */
async function openingMs(page: Page, address: string): Promise<number> {
  await page.goto(address, { waitUntil: 'commit' });
  await page.waitForFunction(() => Reflect.has(window, 'shownAt'));
  return page.evaluate(() => {
    const asked = performance.getEntriesByType('resource').find(({ name }) => name.includes('/share/'));
    return Number(Reflect.get(window, 'shownAt')) - (asked?.startTime ?? 0);
  });
}

async function openingRatio() {
  await buildForBrowser(() => {});
  const app = await runApp();
  try {
    // Signs in without starting the app.
    const page = await app.open('/favicon.ico');
    await noteFirstMessages(page);
    const links = [await shareChat(app, page, 50), await shareChat(app, page, 2000)];
    const fastest = links.map(() => Number.POSITIVE_INFINITY);
    for (let round = 0; round < ROUNDS; round += 1) {
      for (const [place, link] of links.entries())
        fastest[place] = Math.min(fastest[place] ?? 0, await openingMs(page, link));
    }
    if (process.env.VERBOSE) console.log(fastest);
    const [short = 1, long = Number.POSITIVE_INFINITY] = fastest;
    return long / short;
  } finally {
    await app.close();
  }
}

const benches: Bench[] = [
  { name: 'opening a shared chat of 2,000 messages against one of 50', limit: 1.5, run: openingRatio },
];

export default benches;
