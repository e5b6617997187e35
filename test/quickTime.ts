import { worksBeside } from './worksBeside';

const MOST_STEPS = 8000;

/** Timers of the app run as fast as the test likes, while connections stay real. */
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
    /** Lets connections come to rest while the app's time stands still. They go on between pauses, so it takes many. */
    async rest() {
      for (let pauses = 0; pauses < 40; pauses += worksBeside() ? 0 : 1) await realPause(1);
    },
    /** Lets the app's time pass until something has come about. With a step of 0 only connections go on. */
    async until(isSo: () => unknown, stepMs = 50) {
      for (let steps = 0; !isSo(); steps += 1) {
        if (steps > MOST_STEPS) throw new Error(`Waited in vain for ${isSo}`);
        await realPause(1);
        if (!isSo() && !worksBeside()) jest.advanceTimersByTime(stepMs);
      }
    },
  };
}
