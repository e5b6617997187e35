import { isThreadPoolBusy } from './isThreadPoolBusy';

/**
 * Makes timers and the clock of one test file run faster, also those of the local service, while connections
 * stay real. The clock advances with each turn of the event loop, so that it slows down on a busy machine.
 * Call it before the service starts.
 */
export function fastTime(msPerTurn = 20) {
  const { setInterval: setRealInterval, clearInterval: clearRealInterval } = globalThis;
  let turns: NodeJS.Timeout;
  beforeAll(() => {
    jest.useFakeTimers({
      doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask', 'performance', 'hrtime'],
    });
    turns = setRealInterval(() => {
      if (!isThreadPoolBusy()) jest.advanceTimersByTime(msPerTurn);
    }, 1);
  });
  afterAll(() => {
    clearRealInterval(turns);
    jest.useRealTimers();
  });
}
