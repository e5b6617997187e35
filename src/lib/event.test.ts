/*
 * Emits to a failing listener and a working one, while `faultsOf` collects what is reported.
 */
import { faultsOf } from '@test/faultsOf';
import { createEvent } from './event';

test('a listener that throws is reported, and the others are still called', async () => {
  const fault = new TypeError('Not a function');
  const received: string[] = [];
  const event = createEvent<[string]>();
  // Subscribed first, because listeners run in order of subscription: the second one then proves
  // that the emit went on.
  event.subscribe(() => {
    throw fault;
  });
  event.subscribe((text) => received.push(text));
  expect(await faultsOf(() => event.emit('news'))).toEqual([fault]);
  expect(received).toEqual(['news']);
});
