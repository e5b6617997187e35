import type { Page } from 'playwright-core';
import { PAGE_WITHOUT_APP, type RunningApp } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { countDrawnViews } from './drawnViews';
import { withApp } from './withApp';

const ROUNDS = 8;

const withPage = <T>(measure: (app: RunningApp, page: Page) => Promise<T>) =>
  withApp(async (app) => measure(app, await app.open(PAGE_WITHOUT_APP)));

async function openChat(app: RunningApp, page: Page, messages: number) {
  const made = await app.dev('long-chat', { messages });
  const address = `${app.service.international}/chat/${Reflect.get(Object(made), 'conversation')}`;
  const last = page.getByText(`What happened on day ${messages / 2}?`);
  const open = async () => {
    await page.goto(address, { waitUntil: 'commit' });
    await last.waitFor();
    return page.evaluate(() => performance.now());
  };
  await open();
  return open;
}

const openingRatio = () =>
  withPage(async (app, page) => {
    const openings = [await openChat(app, page, 20), await openChat(app, page, 10_000)];
    const fastest = openings.map(() => Number.POSITIVE_INFINITY);
    for (let round = 0; round < ROUNDS; round += 1) {
      for (const [place, open] of openings.entries()) {
        fastest[place] = Math.min(fastest[place] ?? 0, await open());
      }
    }
    const [short = 1, long = Number.POSITIVE_INFINITY] = fastest;
    return long / short;
  });

const messagesDrawnByReply = () =>
  withPage(async (app, page) => {
    const drawn = await countDrawnViews(page, 'row.persisted');
    await (await openChat(app, page, 20))();
    if (!(await drawn())) return Number.POSITIVE_INFINITY;
    await page.getByLabel('Ask or build anything…').fill('demo slow');
    await page.getByRole('button', { name: 'Send', exact: true }).click();
    const line = page.getByText('One more line, slowly.');
    await line.nth(1).waitFor();
    const before = await drawn();
    await line.nth(4).waitFor();
    return (await drawn()) - before;
  });

const benches: Bench[] = [
  { name: 'opening a chat of 10,000 messages against one of 20', limit: 1.2, run: openingRatio },
  { name: 'other messages redrawn while a reply grows', limit: 0, run: messagesDrawnByReply },
];

export default benches;
