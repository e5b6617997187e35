/**
 * Takes the window of loaded chats through reads, growth and failed reads. The module creates its
 * store when it is loaded, so the registry is reset and the module required again before each
 * test. A test thus starts with 100 wanted and 0 confirmed.
 */
type Window = typeof import('./threadsWindow');

let list: Window;
beforeEach(() => {
  jest.resetModules();
  list = require('./threadsWindow');
});

test('grows by a page once the list before it has been read', () => {
  expect(list.requestMoreThreads()).toBe(false);
  list.noteThreadsRead(100, 100);

  expect(list.requestMoreThreads()).toBe(true);
  expect(list.threadsWindowLimit()).toBe(200);
  expect(list.requestMoreThreads()).toBe(false);

  // Without a limit from the server, the requested 200 counts as confirmed, so the next step is
  // 300.
  list.noteThreadsRead(200, undefined);
  expect(list.requestMoreThreads()).toBe(true);
  expect(list.threadsWindowLimit()).toBe(300);
});

test('a failed read takes back the growth that it asked for, an older one does not', () => {
  list.noteThreadsRead(100, 100);
  list.requestMoreThreads();

  // 100 is below the wanted 200, so this failure belongs to an earlier request.
  list.noteThreadsReadFailed(100);
  expect(list.threadsWindowLimit()).toBe(200);
  list.noteThreadsReadFailed(200);
  expect(list.threadsWindowLimit()).toBe(100);
  expect(list.requestMoreThreads()).toBe(true);
});

test('stops at 3000 rows', () => {
  list.noteThreadsRead(2950, 2950);
  expect(list.requestMoreThreads()).toBe(true);
  expect(list.threadsWindowLimit()).toBe(3000);
  list.noteThreadsRead(3000, 3000);
  expect(list.requestMoreThreads()).toBe(false);
});
