/*
 * Ticks a box on the storage page and compares the cost among 5,000 files with that among 50, once
 * in drawn views and once in computing time. `openStorage` prepares a page and returns a function
 * that can be called repeatedly; `compare` calls the two functions in turn and divides their sums.
 */
import { PAGE_WITHOUT_APP, type RunningApp } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { countDrawnViews } from './drawnViews';
import { withApp } from './withApp';

const SETTLED_MS = 500;
const ROUNDS = 15;

/**
 * The limit is twice what is used, so the storage is half full at either size.
 */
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

type Cost = { seconds: number; views: number };

/** A storage page with `count` files. Returns a function that ticks a box several times. */
async function openStorage(app: RunningApp, count: number): Promise<() => Promise<Cost>> {
  const page = await app.open(PAGE_WITHOUT_APP);
  await page.route('**/me/storage-usage', (route) => route.fulfill({ json: storageOf(count) }));
  const drawn = await countDrawnViews(page);
  await page.goto(`${app.service.international}/usage/storage`);
  await page.getByRole('button', { name: 'Select', exact: true }).click();
  await page.getByRole('checkbox').first().waitFor();
  await page.waitForTimeout(SETTLED_MS);

  const client = await page.context().newCDPSession(page);
  await client.send('Performance.enable');
  // Both numbers keep growing while the page lives, so a cost is the difference of two readings.
  const read = async (): Promise<Cost> => {
    const { metrics } = await client.send('Performance.getMetrics');
    // Only while the page itself computes: other programs slow down the clock, but not this.
    const seconds = metrics.find(({ name }) => name === 'ThreadTime')?.value ?? 0;
    return { seconds, views: await drawn() };
  };
  return async () => {
    const before = await read();
    await page.evaluate(async () => {
      // Clicks the same box 20 times, which ticks and unticks it in turn. The even number leaves
      // it as it was for the next call.
      for (let count = 0; count < 20; count += 1) {
        document.querySelector<HTMLElement>('[role="checkbox"]')?.click();
        await new Promise((done) => setTimeout(done));
      }
    });
    const after = await read();
    return { seconds: after.seconds - before.seconds, views: after.views - before.views };
  };
}

const compare = (measure: keyof Cost) =>
  withApp(async (app) => {
    // Both pages stay open in one app, so they meet the same conditions while the rounds
    // alternate.
    const tickMany = await openStorage(app, 5000);
    const tickFew = await openStorage(app, 50);
    let many = 0;
    let few = 0;
    for (let round = 0; round < ROUNDS; round += 1) {
      many += (await tickMany())[measure];
      few += (await tickFew())[measure];
    }
    // If the small page counted nothing, the result is infinite rather than the NaN of 0 divided
    // by 0.
    return few ? many / few : Number.POSITIVE_INFINITY;
  });

const benches: Bench[] = [
  {
    name: 'views drawn by a tick among 5,000 stored things against 50',
    limit: 1.5,
    run: () => compare('views'),
  },
  {
    name: 'time of a tick among 5,000 stored things against 50',
    limit: 1.5,
    run: () => compare('seconds'),
  },
];

export default benches;
