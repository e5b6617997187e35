import type { Page } from 'playwright-core';
import { PAGE_WITHOUT_APP } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { countDrawnViews } from './drawnViews';
import { withApp } from './withApp';

const STARTS = 7;

const composer = (page: Page) => page.getByPlaceholder('Ask or build anything…');

async function startsIn(page: Page, address: string): Promise<number> {
  await page.goto('about:blank');
  const begun = performance.now();
  await page.goto(address);
  await composer(page).waitFor();
  return performance.now() - begun;
}

/** Keeps the fastest starts: slower ones are slow because of other programs. */
const startWithUpdates = () =>
  withApp(async (app) => {
    const pages = [await app.open('/'), await app.open('/')];
    for (const [index, page] of pages.entries()) {
      await page.route(
        ({ pathname }) => pathname === '/',
        async (route) => {
          const answer = await route.fetch();
          const html = await answer.text();
          const body = index ? html.replace(/"webBuild":\{[^}]*\}/, '"webBuild":null') : html;
          await route.fulfill({ response: answer, body });
        },
      );
    }
    const best = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
    for (let start = 0; start < STARTS; start += 1) {
      for (const [index, page] of pages.entries())
        best[index] = Math.min(best[index] ?? 0, await startsIn(page, `${app.service.international}/`));
    }
    return (best[0] ?? 0) / (best[1] ?? 1);
  });

/** Counts messages that are drawn again while the update gate shows its poster above an open chat. */
const messagesDrawnByGate = () =>
  withApp(async (app) => {
    const page = await app.open(PAGE_WITHOUT_APP);
    const drawn = await countDrawnViews(page, 'row.persisted');
    const made = await app.dev('long-chat', { messages: 5000 });
    await page.goto(`${app.service.international}/chat/${Reflect.get(Object(made), 'conversation')}`);
    await composer(page).fill('a');
    await page.waitForTimeout(3000);
    const before = await drawn();
    if (!before) return Number.POSITIVE_INFINITY;
    await app.dev('build');
    await app.dev('urgent');
    const poster = page.getByText('Important update');
    await poster.waitFor();
    await page.keyboard.press('Shift');
    await poster.waitFor({ state: 'detached' });
    return (await drawn()) - before;
  });

const benches: Bench[] = [
  { name: 'the first screen of a start that finds no update', limit: 1.2, run: startWithUpdates },
  { name: 'messages redrawn by a new version that waits', limit: 0, run: messagesDrawnByGate },
];

export default benches;
