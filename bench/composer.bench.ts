import type { Page } from 'playwright-core';
import { TABLET } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { withApp } from './withApp';

const ROUNDS = 60;
const PAIRS = 5;

const ENGLISH = 'A word and a line. ';
const MIXED = '港口里有 many boats，还有一个 harbour office。';
const LENGTH = 20_000;

/** Milliseconds from a keystroke at the end of a long text until the layout is done. */
const typingTime = (page: Page, which: 'composer' | 'bare', text: string) =>
  page.evaluate(
    ([field, rounds, written]) => {
      const composer = document.querySelector('textarea');
      if (!composer) throw new Error('No composer');
      const bare = document.createElement('textarea');
      bare.style.cssText = `width: ${composer.clientWidth}px; height: 180px; font: 16px/20px sans-serif`;
      const area = field === 'bare' ? document.body.appendChild(bare) : composer;
      area.focus();
      document.execCommand('insertText', false, written);
      const times = Array.from({ length: rounds }, () => {
        const startedAt = performance.now();
        document.execCommand('insertText', false, 'x');
        // Forces a layout.
        void document.body.offsetHeight;
        return performance.now() - startedAt;
      });
      document.execCommand('selectAll');
      document.execCommand('delete');
      bare.remove();
      return times.sort((a, b) => a - b)[Math.floor(rounds / 2)] ?? 0;
    },
    [which, ROUNDS, text] as const,
  );

const letterIn = (sentence: string) => async () => {
  const text = sentence.repeat(LENGTH / sentence.length);
  return withApp(async (app) => {
    const page = await app.open('/', { size: TABLET });
    await page.addInitScript('globalThis.__name = (named) => named');
    await page.reload();
    await page.getByPlaceholder('Ask or build anything…').first().waitFor();
    // Four fifths of a keystroke are the browser's own work, and other programs disturb single measurements:
    // the median of several pairs counts.
    const ratios: number[] = [];
    for (let pair = 0; pair < PAIRS; pair += 1) {
      const bare = await typingTime(page, 'bare', text);
      ratios.push((await typingTime(page, 'composer', text)) / bare);
    }
    return ratios.sort((a, b) => a - b)[Math.floor(PAIRS / 2)] ?? 0;
  });
};

const benches: Bench[] = [
  {
    name: 'a letter in a message of 20,000 characters, to the same in a bare field',
    limit: 3.5,
    run: letterIn(ENGLISH),
  },
  {
    name: 'the same in a message of Chinese and English, where a bare field is slow',
    limit: 2,
    run: letterIn(MIXED),
  },
];
export default benches;
