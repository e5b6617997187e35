/*
 * Puts a fake `ErrorUtils` in place and checks which errors still reach the handler that ends the
 * app.
 */
import { surviveUncaughtErrors } from './uncaughtErrors';

test('an uncaught error ends the app only while it starts', () => {
  const ended: string[] = [];
  let handle = (error: Error, _isFatal?: boolean) => void ended.push(error.message);
  const ErrorUtils = {
    getGlobalHandler: () => handle,
    setGlobalHandler(handler: typeof handle) {
      handle = handler;
    },
  };
  // Both have to be set before the call, which returns early in development or without
  // `ErrorUtils`.
  Object.assign(globalThis, { __DEV__: false, ErrorUtils });
  let hasStarted = false;
  surviveUncaughtErrors(() => hasStarted);
  // `handle` is now the replacement, which holds the first handler as its way to end the app.
  handle(new Error('at the start'));
  hasStarted = true;
  handle(new Error('in a tap'));
  expect(ended).toEqual(['at the start']);
});
