import { PAGE_WITHOUT_APP, runApp } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { buildForBrowser } from '../scripts/webBuild';
import { countDrawnViews } from './drawnViews';

const SETTLED_MS = 500;

const storageOf = (count: number) => ({
  used_bytes: count * 1000,
  limit_bytes: count * 2000,
  file_items: Array.from({ length: count }, (_, id) => ({
    kind: 'note',
    id: `${id}`,
    name: `Note ${id}`,
    bytes: 1000,
  })),
});

/** Views and milliseconds for ticking a box on a storage page with `count` files. */
async function tick(count: number) {
  const app = await runApp();
  try {
    const page = await app.open(PAGE_WITHOUT_APP);
    await page.route('**/me/storage-usage', (route) => route.fulfill({ json: storageOf(count) }));
    const drawn = await countDrawnViews(page);
    await page.goto(`${app.service.international}/usage/storage`);
    await page.getByRole('button', { name: 'Select', exact: true }).click();
    await page.getByRole('checkbox').first().waitFor();
    await page.waitForTimeout(SETTLED_MS);
    const before = await drawn();
    const ms = await page.evaluate(async () => {
      let fastest = Number.POSITIVE_INFINITY;
      for (let round = 0; round < 15; round += 1) {
        const started = performance.now();
        document.querySelector<HTMLElement>('[role="checkbox"]')?.click();
        await new Promise((done) => setTimeout(done));
        fastest = Math.min(fastest, performance.now() - started);
      }
      return fastest;
    });
    await page.waitForTimeout(SETTLED_MS);
    return { ms, views: (await drawn()) - before };
  } finally {
    await app.close();
  }
}

async function compare(measure: 'ms' | 'views') {
  await buildForBrowser(() => {});
  const few = await tick(50);
  const many = await tick(5000);
  return few.views ? many[measure] / few[measure] : Number.POSITIVE_INFINITY;
}

const benches: Bench[] = [
  {
    name: 'views drawn by a tick among 5,000 stored things against 50',
    limit: 1.5,
    run: () => compare('views'),
  },
  {
    name: 'time of a tick among 5,000 stored things against 50',
    limit: 1.5,
    run: () => compare('ms'),
  },
];

export default benches;
