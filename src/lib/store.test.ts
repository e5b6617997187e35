/*
 * Checks which listeners a store calls, and in what order, when it starts at 1 and is set three
 * times.
 */
import { createStore } from './store';

test('listeners are called only for real changes, and may unsubscribe meanwhile', () => {
  const store = createStore(1);
  const calls: string[] = [];
  const unsubscribe = store.subscribe(() => {
    calls.push(`first ${store.get()}`);
    unsubscribe();
  });
  store.subscribe(() => calls.push(`second ${store.get()}`));

  // Equal to the current state, so nobody is called.
  store.set(1);
  store.set(2);
  store.set(3);

  expect(calls).toEqual(['first 2', 'second 2', 'second 3']);
});
