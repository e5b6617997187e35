/*
 * Measures how long a long Markdown reply takes to draw and lay out as it grows, next to the same
 * text in a single plain box. The text grows by 100 characters at a time, which makes 600 times
 * for each kind and round. For each place in the text the fastest round counts, and the sums of
 * these are compared. Both benches share one measurement, which the first of them to run starts.
 */
import type { Page } from 'playwright-core';
import { runApp, TABLET } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { buildForBrowser } from '../scripts/webBuild';

const LENGTH = 60_000;
const PIECE = 100;
const ROUNDS = 3;

const part = (n: number) => `## Step ${n}: measure before you change

The **first** thing to know is where the time goes; see [the notes](https://example.com/${n}) and \`profile(${n})\`. 先测量，再修改：第 ${n} 步会告诉你时间花在哪里。

- read the trace from the top
- compare *two* runs of the same input
  - one before
  - one after

| run | time | change |
|---|---:|---|
| ${n} | ${n * 3} ms | none |
| ${n + 1} | ${n * 2} ms | cached |

\`\`\`ts
export function step${n}(rows: readonly Row[]) {
  const seen = new Map<string, Row>();
  for (const row of rows) if (!seen.has(row.id)) seen.set(row.id, row);
  return [...seen.values()];
}
\`\`\`

> Nothing is faster than work that is not done.

`;

/**
 * The last part is cut wherever the limit falls, even inside a code block, so that the length is
 * exactly 60,000.
 */
function longReply(): string {
  let text = '';
  for (let n = 1; text.length < LENGTH; n += 1) text += part(n);
  return text.slice(0, LENGTH);
}

/**
 * Milliseconds for each piece of a growing text until its layout is done, as a reply or as plain text in one
 * box.
 */
const pieceTimes = (page: Page, text: string, kind: 'reply' | 'plain') =>
  page.evaluate(
    async ([whole, kind, piece]) => {
      const plain = document.createElement('div');
      plain.style.cssText = 'white-space: pre-wrap; font: 16px/25px sans-serif';
      if (kind === 'plain') document.body.replaceChildren(plain);
      const showReply: unknown = Reflect.get(window, 'showReply');
      const times: number[] = [];
      // Each step hands over the whole text so far and not just the new piece: first 100
      // characters, then 200, up to 60,000.
      for (let end = piece; end <= whole.length; end += piece) {
        const startedAt = performance.now();
        if (kind === 'plain') plain.textContent = whole.slice(0, end);
        else if (typeof showReply === 'function') showReply(whole.slice(0, end));
        // Forces a layout.
        void document.body.offsetHeight;
        times.push(performance.now() - startedAt);
        // Waiting for the next frame lets the browser paint between pieces. It comes after the
        // time is taken, so it isn't counted.
        await new Promise(requestAnimationFrame);
      }
      return times;
    },
    [text, kind, PIECE] as const,
  );

const sum = (times: readonly number[]) => times.reduce((all, time) => all + time, 0);

/** Other programs disturb single pieces: the fastest of several rounds counts for each. */
const fastest = (rounds: readonly (readonly number[])[]) =>
  (rounds[0] ?? []).map((_, place) => Math.min(...rounds.map((times) => times[place] ?? 0)));

async function measure() {
  await buildForBrowser(() => {});
  const app = await runApp();
  const text = longReply();
  const rounds: Record<'reply' | 'plain', number[][]> = { reply: [], plain: [] };
  try {
    for (let round = 0; round < ROUNDS; round += 1) {
      const page = await app.open('/gallery/growing-reply', { size: TABLET });
      // esbuild wraps functions in a helper `__name` that doesn't exist in the page.
      await page.evaluate('globalThis.__name = (named) => named');
      await page.waitForFunction('window.showReply');
      rounds.reply.push(await pieceTimes(page, text, 'reply'));
      // Comes after the reply on the same page, because the plain box replaces everything in the
      // body. Each round therefore opens a new page.
      rounds.plain.push(await pieceTimes(page, text, 'plain'));
      await page.context().close();
    }
  } finally {
    await app.close();
  }
  return { reply: fastest(rounds.reply), plain: fastest(rounds.plain) };
}

let measured: ReturnType<typeof measure> | undefined;
const times = () => {
  // Keeps the promise and not its result, so a second caller joins a measurement that is still
  // running. A failed one is kept as well, and both benches then fail.
  measured ??= measure();
  return measured;
};

const benches: Bench[] = [
  {
    name: 'a reply of 60,000 characters growing, to bare text of that length',
    limit: 0.4,
    run: async () => {
      const { reply, plain } = await times();
      return sum(reply) / sum(plain);
    },
  },
  {
    name: 'the last tenth of that reply, to its first',
    limit: 1,
    run: async () => {
      const { reply } = await times();
      // With 600 pieces this is 60: the last 60 times are set against the first 60.
      const tenth = reply.length / 10;
      return sum(reply.slice(-tenth)) / sum(reply.slice(0, tenth));
    },
  },
];
export default benches;
