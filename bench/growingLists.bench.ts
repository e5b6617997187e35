/*
 * Compares the time for adding 200 lines to a long list or table with the time for a short one.
 * The text that is already there is read before the clock starts, so only the growth counts.
 */
import type { Bench } from '../scripts/bench';
import { growingMarkdown } from '../src/render/markdown/growingMarkdown';
import { messageParser } from '../src/render/markdown/markdownParser';

const PIECES = 200;
const ROUNDS = 5;

/** Milliseconds for further lines of a list or table that already has `count`. */
function growingMs(head: string, line: string, count: number): number {
  let fastest = Number.POSITIVE_INFINITY;
  for (let round = 0; round < ROUNDS; round += 1) {
    const read = growingMarkdown(messageParser);
    let text = head + line.repeat(count);
    read(text);
    const startedAt = performance.now();
    for (let piece = 0; piece < PIECES; piece += 1) {
      text += line;
      read(text);
    }
    fastest = Math.min(fastest, performance.now() - startedAt);
  }
  return fastest;
}

const bench = (name: string, head: string, line: string): Bench => ({
  name: `a new line of a ${name} of 2,000 lines against one of 100`,
  limit: 8,
  // The texts average about 2,100 and 200 lines while they grow, so work in proportion to the
  // whole text would give roughly 10.5, above the limit.
  run: () => growingMs(head, line, 2000) / growingMs(head, line, 100),
});

const benches: Bench[] = [
  bench('list', 'The points:\n\n', '- **One** point with `code`\n'),
  bench('table', '| run | time |\n|---|---:|\n', '| **first** | 12 ms |\n'),
];
export default benches;
