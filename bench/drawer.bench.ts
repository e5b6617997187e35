/*
 * Measures the drawer's list of threads in a browser page whose thread requests get made-up
 * answers. A shared setup opens the drawer, then hands the measurement its page, a way to change
 * one title and a counter of drawn rows. The title lives in one variable that the route reads at
 * each request, so a change shows up with the next answer. One bench counts the rows redrawn by a
 * rename, the other compares how long a long and a short list take to open.
 */
import type { Page } from 'playwright-core';
import { PAGE_WITHOUT_APP } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { countDrawnViews } from './drawnViews';
import { withApp } from './withApp';

const ROUNDS = 15;
const SETTLED_MS = 400;

const threads = (count: number, title: string) => ({
  threads: Array.from({ length: count }, (_, id) => ({
    id: `t${id}`,
    kind: 'chat',
    title: id === 3 ? title : `Chat ${id}`,
    last_at: '2026-05-01T10:00:00Z',
    project_id: id % 7 ? null : 'none',
  })),
  limit: count,
  unread_total: 0,
});

async function withThreads<T>(
  count: number,
  measure: (page: Page, retitle: (title: string) => void, rowsDrawn: () => Promise<number>) => Promise<T>,
) {
  return withApp(async (app) => {
    let title = 'Before';
    const page = await app.open(PAGE_WITHOUT_APP);
    // Has to come before goto, because the counter is installed when the page next starts.
    const rowsDrawn = await countDrawnViews(page, 'thread', 'actions');
    await page.route('**/threads?*', (route) => route.fulfill({ json: threads(count, title) }));
    await page.route('**/conversations/t3', (route) => route.fulfill({ json: {} }));
    await page.goto(app.service.international);
    await page.getByRole('button', { name: 'Menu' }).click();
    await page.getByRole('button', { name: title }).waitFor();
    const retitle = (next: string) => {
      title = next;
    };
    return await measure(page, retitle, rowsDrawn);
  });
}

const redrawnByOneChange = () =>
  withThreads(3000, async (page, retitle, rowsDrawn) => {
    // Rows below the fold are drawn after the drawer has opened.
    await page.waitForFunction('window.drawnViews() >= 20');
    await page.getByRole('button', { name: 'Before' }).click({ button: 'right' });
    await page.getByRole('button', { name: 'Rename' }).click();
    const field = page.getByRole('textbox', { name: 'Rename' });
    await field.fill('After');
    await page.waitForTimeout(SETTLED_MS);

    const before = await rowsDrawn();
    // Changed before Enter is pressed, so that a list fetched after the rename already carries the
    // new title. With the old one, the row could change back.
    retitle('After');
    await field.press('Enter');
    await page.getByRole('button', { name: 'After' }).waitFor();
    await page.waitForTimeout(SETTLED_MS);
    return (await rowsDrawn()) - before;
  });

const openingMs = (count: number) =>
  withThreads(count, async (page) => {
    let fastest = Number.POSITIVE_INFINITY;
    for (let round = 0; round < ROUNDS; round += 1) {
      // The setup and each round leave the drawer open, so a round first closes it and waits until
      // the row is gone.
      await page.keyboard.press('Escape');
      await page.getByRole('button', { name: 'Before' }).waitFor({ state: 'detached' });
      await page.waitForTimeout(SETTLED_MS);
      const ms = await page.evaluate(async () => {
        const started = performance.now();
        document.querySelector<HTMLElement>('[aria-label="Menu"]')?.click();
        // The timer fires after the click's handlers and their microtasks, so drawing done there
        // is part of the time.
        await new Promise((drawn) => setTimeout(drawn));
        return performance.now() - started;
      });
      await page.getByRole('button', { name: 'Before' }).waitFor();
      fastest = Math.min(fastest, ms);
    }
    return fastest;
  });

const benches: Bench[] = [
  { name: 'rows redrawn when one of 3,000 threads changes', limit: 1, run: redrawnByOneChange },
  {
    name: 'opening the drawer with 3,000 threads against 100',
    limit: 1.5,
    run: async () => {
      const few = await openingMs(100);
      return (await openingMs(3000)) / few;
    },
  },
];

export default benches;
