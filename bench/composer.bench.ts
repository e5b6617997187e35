import type { Page } from 'playwright-core';
import { runApp, TABLET } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { buildForBrowser } from '../scripts/webBuild';

const ROUNDS = 60;
const PAIRS = 5;

/** Milliseconds that a letter at the end of a text of 20,000 characters takes, until everything is laid out. */
const typingTime = (page: Page, which: 'composer' | 'bare') =>
  page.evaluate(
    ([field, rounds]) => {
      const composer = document.querySelector('textarea');
      if (!composer) throw new Error('No composer');
      const bare = document.createElement('textarea');
      bare.style.cssText = `width: ${composer.clientWidth}px; height: 180px; font: 16px/20px sans-serif`;
      const area = field === 'bare' ? document.body.appendChild(bare) : composer;
      area.focus();
      document.execCommand('insertText', false, 'A word and a line. '.repeat(1053));
      const times = Array.from({ length: rounds }, () => {
        const startedAt = performance.now();
        document.execCommand('insertText', false, 'x');
        // Asks for the layout.
        void document.body.offsetHeight;
        return performance.now() - startedAt;
      });
      document.execCommand('selectAll');
      document.execCommand('delete');
      bare.remove();
      return times.sort((a, b) => a - b)[Math.floor(rounds / 2)] ?? 0;
    },
    [which, ROUNDS] as const,
  );

async function letterInLongText() {
  await buildForBrowser(() => {});
  const app = await runApp();
  try {
    const page = await app.open('/', { size: TABLET });
    await page.addInitScript('globalThis.__name = (named) => named');
    await page.reload();
    await page.getByPlaceholder('Ask or build anything…').first().waitFor();
    // Four fifths of a letter's time is the browser's own work on the text. What the app still does after its start,
    // or another program, falls on one side of a single comparison.
    const ratios: number[] = [];
    for (let pair = 0; pair < PAIRS; pair += 1) {
      const bare = await typingTime(page, 'bare');
      ratios.push((await typingTime(page, 'composer')) / bare);
    }
    return ratios.sort((a, b) => a - b)[Math.floor(PAIRS / 2)] ?? 0;
  } finally {
    await app.close();
  }
}

const benches: Bench[] = [
  {
    name: 'a letter in a message of 20,000 characters, to the same in a bare field',
    limit: 3.5,
    run: letterInLongText,
  },
];
export default benches;
