import { PAGE_WITHOUT_APP } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { settledText } from '../src/computers/device-screen/settledText';
import { countDrawnViews } from './drawnViews';
import { withApp } from './withApp';

const ROUNDS = 10;
const TIMES = 50;
const SETTLED_MS = 600;

/** Messages drawn again while the assistant points to a hundred places on the computer's screen. */
const redrawnByFrames = () =>
  withApp(async (app) => {
    const made = await app.dev('long-chat', { messages: 20 });
    const page = await app.open(PAGE_WITHOUT_APP);
    const drawn = await countDrawnViews(page, 'row.persisted');
    await page.goto(`${app.service.international}/chat/${Reflect.get(Object(made), 'conversation')}`);
    await page.getByLabel('Ask or build anything…').fill('demo computer 100');
    await page.getByRole('button', { name: 'Send', exact: true }).click();
    /** Waits until the ring that marks the assistant's pointer has arrived. */
    const pointsTo = (x: number) =>
      page.waitForFunction((least) => {
        const ring = document.querySelector('[aria-label="View screen"] circle');
        const width = ring?.closest('svg')?.clientWidth ?? 0;
        const [cx, cy] = ['cx', 'cy'].map((name) => (Number(ring?.getAttribute(name)) / width) * 1280);
        return Math.abs((cy ?? 0) - 400) < 5 && (cx ?? 0) >= least;
      }, x);
    await pointsTo(202);
    const before = await drawn();
    await pointsTo(290);
    return before ? (await drawn()) - before : Number.POSITIVE_INFINITY;
  });

/** How often the computer's page is drawn while its user scrolls and drags. */
const redrawnByTouches = () =>
  withApp(async (app) => {
    const page = await app.open(PAGE_WITHOUT_APP);
    const drawn = await countDrawnViews(page, 'onCheckConnection');
    await page.goto(`${app.service.international}/computer-screen?device_id=device-mac`);
    await page.getByRole('button', { name: 'Take control', exact: true }).click();
    await page.getByText('You are in control').waitFor();
    const { mouse } = page;
    const swipe = async (holdMs: number) => {
      await mouse.move(200, 400);
      await mouse.down();
      await page.waitForTimeout(holdMs);
      for (let step = 1; step <= 60; step += 1) await mouse.move(200 - step, 400 + step);
    };
    // Waits until the hints and the computer's first answer have come and gone.
    await swipe(600);
    await mouse.up();
    await page.waitForTimeout(7000);
    // Starts right after a poll of the list of computers, so that none falls into the measurement.
    await page.waitForResponse((answer) => answer.url().endsWith('/api/computer'));
    await page.waitForTimeout(SETTLED_MS);

    const before = await drawn();
    await swipe(0);
    await mouse.up();
    await swipe(600);
    const after = await drawn();
    await mouse.up();
    return before ? after - before : Number.POSITIVE_INFINITY;
  });

function settlingMs(letters: number): number {
  const text = "it's a ".repeat(letters / 7);
  const rounds = Array.from({ length: ROUNDS }, () => {
    const started = performance.now();
    for (let times = 0; times < TIMES; times += 1) settledText(text);
    return performance.now() - started;
  });
  return Math.min(...rounds);
}

const benches: Bench[] = [
  { name: 'other messages redrawn while the assistant points on a computer', limit: 0, run: redrawnByFrames },
  { name: 'the page of a computer redrawn by touches', limit: 0, run: redrawnByTouches },
  {
    name: 'the words at the end of 20,000 letters against those of 200',
    limit: 150,
    run: () => settlingMs(20_000) / settlingMs(200),
  },
];

export default benches;
