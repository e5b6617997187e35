import { worksBeside } from './worksBeside';

/**
 * For the tests of one file: timers and the clock run faster, those of the local service too, while connections stay
 * what they are. The clock goes on with each turn of the process: on a busy machine it is as slow as everything else.
 * Comes before the service.
 */
export function fastTime(msPerTurn = 20) {
  const { setInterval: setRealInterval, clearInterval: clearRealInterval } = globalThis;
  let turns: NodeJS.Timeout;
  beforeAll(() => {
    jest.useFakeTimers({
      doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask', 'performance', 'hrtime'],
    });
    turns = setRealInterval(() => {
      if (!worksBeside()) jest.advanceTimersByTime(msPerTurn);
    }, 1);
  });
  afterAll(() => {
    clearRealInterval(turns);
    jest.useRealTimers();
  });
}
