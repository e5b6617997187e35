import { runEach } from './runEach';

test('runs four at a time and gives the failed items', async () => {
  let running = 0;
  let most = 0;
  const done: number[] = [];
  const failed = await runEach([1, 2, 3, 4, 5, 6, 7, 8, 9, 10], async (item) => {
    most = Math.max(most, ++running);
    await new Promise(setImmediate);
    running -= 1;
    if (item === 3 || item === 7) throw new Error('refused');
    done.push(item);
  });
  expect({ failed, most, done }).toEqual({ failed: [3, 7], most: 4, done: [1, 2, 4, 5, 6, 8, 9, 10] });
});
