/*
 * Hands events from three sources to two listeners, one of a frame with a page and one of an empty
 * frame, and notes whose data is read.
 */
import { hearPage } from './hearPage';

test('what others say than the page in the frame is not even read', () => {
  const listeners: ((event: object) => void)[] = [];
  const addEventListener = (_: string, listener: (event: object) => void) => listeners.push(listener);
  Object.assign(globalThis, { window: { addEventListener } });
  const page = {};
  // For the second frame, `gone` has the same null as `contentWindow`: only the check that there
  // is a source keeps it out.
  for (const contentWindow of [page, null]) hearPage({ current: { contentWindow } as never }, () => {});

  const read: string[] = [];
  for (const [name, source] of Object.entries({ page, inner: { parent: page }, gone: null })) {
    const event = {
      source,
      get data() {
        return read.push(name);
      },
    };
    for (const listener of listeners) listener(event);
  }
  expect(read).toEqual(['page']);
});
