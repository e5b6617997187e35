import { isThreadPoolBusy } from './isThreadPoolBusy';

const MOST_STEPS = 8000;

/** Tests let the app's timers run as fast as they like, while connections stay real. */
export function quickTime() {
  const realPause = (ms: number) => new Promise((resolve) => realSetTimeout(resolve, ms));
  const realSetTimeout = setTimeout;
  beforeEach(() => {
    jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask', 'performance'] });
  });
  afterEach(() => {
    jest.useRealTimers();
  });

  return {
    /** Lets connections finish while the app's clock stands still. They need many turns of the event loop. */
    async rest() {
      for (let pauses = 0; pauses < 40; pauses += isThreadPoolBusy() ? 0 : 1) await realPause(1);
    },
    /** Advances the app's clock until the condition holds. With a step of 0 only connections proceed. */
    async until(isSo: () => unknown, stepMs = 50) {
      for (let steps = 0; !isSo(); steps += 1) {
        if (steps > MOST_STEPS) throw new Error(`Waited in vain for ${isSo}`);
        await realPause(1);
        if (!isSo() && !isThreadPoolBusy()) jest.advanceTimersByTime(stepMs);
      }
    },
  };
}
