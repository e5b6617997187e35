/*
 * Types into the search field while results are on screen and measures how soon the page has drawn
 * after the keystroke, with 100 files and with 5,000. The fastest round counts for each size.
 */
import type { Bench } from '../scripts/bench';
import { withApp } from './withApp';

const ROUNDS = 12;
const SETTLED_MS = 600;

/** Milliseconds from a keystroke until the field shows the letter, while earlier hits are being drawn. */
async function letterMs(files: number): Promise<number> {
  return withApp(async (app) => {
    await app.dev('many-files', { files });
    const page = await app.open('/search');
    const field = page.getByPlaceholder('Search');
    await field.fill('repor');
    await page
      .getByRole('button', { name: /^Report \d/ })
      .first()
      .waitFor();
    await page.waitForTimeout(SETTLED_MS);
    let fastest = Number.POSITIVE_INFINITY;
    for (let round = 0; round < ROUNDS; round += 1) {
      // Not awaited yet: it waits for an input event that comes from the key pressed below, so
      // awaiting it here would hang.
      const shown = page.evaluate(async () => {
        const started = await new Promise<number>((typed) =>
          document.addEventListener('input', () => typed(performance.now()), { once: true, capture: true }),
        );
        // A timeout set within a frame runs after that frame's drawing work, which therefore
        // counts.
        await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
        return performance.now() - started;
      });
      // Even rounds make "report" of "repor", odd ones take the letter away again.
      await field.press(round % 2 ? 'Backspace' : 't');
      fastest = Math.min(fastest, await shown);
      // Lets the second keystroke coincide with the search for the first.
      if (round % 4 === 0) await page.waitForTimeout(SETTLED_MS);
    }
    return fastest;
  });
}

const benches: Bench[] = [
  {
    name: 'a letter in the search over 5,000 files against 100',
    limit: 1.5,
    run: async () => {
      const few = await letterMs(100);
      return (await letterMs(5000)) / few;
    },
  },
];

export default benches;
