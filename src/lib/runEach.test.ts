/*
 * Counts running tasks to check the default limit of `runEach`, and that failed items are returned
 * while the others still get done.
 */
import { runEach } from './runEach';

test('runs four tasks at a time and returns the failed items', async () => {
  let running = 0;
  let mostAtOnce = 0;
  const done: number[] = [];
  const failed = await runEach([1, 2, 3, 4, 5, 6, 7, 8, 9, 10], async (item) => {
    mostAtOnce = Math.max(mostAtOnce, ++running);
    // Without this wait, each task would end before the next one starts, and `mostAtOnce` would
    // stay at 1.
    await new Promise(setImmediate);
    running -= 1;
    if (item === 3 || item === 7) throw new Error('refused');
    done.push(item);
  });
  expect({ failed, most: mostAtOnce, done }).toEqual({
    failed: [3, 7],
    most: 4,
    done: [1, 2, 4, 5, 6, 8, 9, 10],
  });
});
