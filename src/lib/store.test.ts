import { createStore } from './store';

test('listeners hear of real changes only, also when one leaves while being told', () => {
  const store = createStore(1);
  const heard: string[] = [];
  const leave = store.subscribe(() => {
    heard.push(`first ${store.get()}`);
    leave();
  });
  store.subscribe(() => heard.push(`second ${store.get()}`));

  store.set(1);
  store.set(2);
  store.set(3);

  expect(heard).toEqual(['first 2', 'second 2', 'second 3']);
});
