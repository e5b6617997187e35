/*
 * Tests `optimistic`, which edits cached queries, runs a server call and takes the edits back if
 * the call fails, together with the edits built by cacheEdits. Single edits come first, then calls
 * during which a list is read or another user signs in, and then refused calls. The tests use a
 * real QueryClient and look at its data both inside the call, where the edits already show, and
 * after it. The signed-in user is shared through `session`, so tests that depend on the user sign
 * in first.
 */
import { QueryClient, type QueryKey, QueryObserver } from '@tanstack/react-query';
import { session } from '@/api/session/session';
import {
  dropFromList,
  dropFromProject,
  dropProject,
  dropThreads,
  editProject,
  editThreads,
} from './cacheEdits';
import { type CacheEdit, optimistic } from './optimistic';

/**
 * Compares as text, because the pages here hold numeric ids and the tests pass strings.
 */
const editThread = (id: string, patch: Parameters<typeof editThreads>[1]) =>
  editThreads((thread) => String(thread.id) === id, patch);

const signIn = (id: string) => session.setAuth({ id }, 'access', 'refresh');

function cacheWith(entries: readonly (readonly [QueryKey, unknown])[]) {
  const client = new QueryClient();
  for (const [key, data] of entries) client.setQueryData(key, data);
  return client;
}

/**
 * Thread 1 has 3 of the 5 unread messages, so dropping it must leave 2.
 */
const page = {
  threads: [
    { id: 1, kind: 'chat', unread: 3 },
    { id: 2, kind: 'room' },
  ],
  unread_total: 5,
};
/**
 * The count of 9 exceeds the one loaded chat, as on a page that holds just a part of them. It must
 * therefore be lowered by itself and not taken from the length of the list.
 */
const project = { chats: [{ id: 7 }], chat_count: 9, files: [], file_count: 0 };
const isFirst = ({ id }: { id?: unknown }) => id === 1;

// A row holds the name, the edits, the query key, and the data before and after. In the second
// case 1 - 3 would give -2, and 0 is expected.
test.each<[string, CacheEdit | CacheEdit[], QueryKey, unknown, unknown]>([
  [
    'a dropped thread takes its unread count along',
    dropThreads(isFirst),
    ['threads'],
    page,
    {
      threads: [page.threads[1]],
      unread_total: 2,
    },
  ],
  [
    'the total never falls below zero',
    dropThreads(isFirst),
    ['threads'],
    { ...page, unread_total: 1 },
    {
      threads: [page.threads[1]],
      unread_total: 0,
    },
  ],
  [
    'ids match as text',
    editThread('2', { pinned: true }),
    ['threads'],
    page,
    {
      ...page,
      threads: [page.threads[0], { ...page.threads[1], pinned: true }],
    },
  ],
  [
    'an archived project leaves the plain list',
    editProject('7', { archived: true }),
    ['projects'],
    { projects: [{ id: 7 }] },
    { projects: [] },
  ],
  [
    'and stays in the full one',
    editProject('7', { archived: true }),
    ['projects', 'all'],
    { projects: [{ id: 7 }] },
    { projects: [{ id: 7, archived: true }] },
  ],
  [
    'its own page changes too',
    editProject('7', { name: 'x' }),
    ['project', '7'],
    project,
    { ...project, name: 'x' },
  ],
  [
    'a deleted project goes',
    dropProject('7'),
    ['projects'],
    { projects: [{ id: 7 }, { id: 8 }] },
    { projects: [{ id: 8 }] },
  ],
  [
    'the count falls for a chat that was not loaded',
    dropFromProject('7', 'chats', '99'),
    ['project', '7'],
    project,
    { ...project, chat_count: 8 },
  ],
  ['an empty count stays', dropFromProject('7', 'files', '1'), ['project', '7'], project, project],
  ['items of a plain list', dropFromList(['bots'], isFirst), ['bots'], [{ id: 1 }, { id: 2 }], [{ id: 2 }]],
  ['other shapes are left alone', [dropThreads(() => true), editThread('1', {})], ['threads'], null, null],
])('%s', async (_, edits, key, before, after) => {
  const client = cacheWith([[key, before]]);
  // `flat` lets a row give one edit or a list of them. The call succeeds at once, so the edited
  // data stand.
  await optimistic(client, [edits].flat(), async () => {});
  expect(client.getQueryData(key)).toEqual(after);
});

test('an edit that concerns no thread changes nothing, not even the page object', () => {
  // `toBe` compares identity, so an equal copy of the page would fail.
  expect(dropThreads(() => false).update(page, ['threads'])).toBe(page);
  expect(editThread('3', { pinned: true }).update(page, ['threads'])).toBe(page);
});

test('a list read while the call runs does not bring back what the user has changed', async () => {
  const client = cacheWith([[['threads'], page]]);
  await optimistic(client, [dropThreads(isFirst)], async () => {
    // This read returns the server's old page, which still has thread 1. The drop has to be
    // applied to it as well while the call runs.
    await client.fetchQuery({ queryKey: ['threads'], queryFn: async () => ({ ...page }) });
    expect(client.getQueryData(['threads'])).toMatchObject({ threads: [{ id: 2 }] });
  });
});

test.each([
  ['for the first time', undefined],
  ['anew', { threads: [] }],
])('a list that was being read %s is read after all, whatever else the change renews', async (_, known) => {
  const client = new QueryClient();
  // React Query ignores undefined here, so the first case starts without any data.
  client.setQueryData(['threads'], known);
  const queryFn = async () => page;
  // Subscribing starts the read, which is still under way when the edit begins.
  const stop = new QueryObserver(client, { queryKey: ['threads'], queryFn }).subscribe(() => {});
  // The last argument names the queries to renew. It lists just the bots, yet the interrupted read
  // of the threads must be made up for.
  await optimistic(client, [editThread('1', { pinned: true })], async () => {}, [['bots']]);
  await new Promise(setImmediate);
  // Neither start has a total, so the 5 can come just from `queryFn`.
  expect(client.getQueryData(['threads'])).toMatchObject({ unread_total: 5 });
  stop();
  client.clear();
});

test("a change doesn't appear in the list of a user who signs in meanwhile", async () => {
  await signIn('me');
  const client = cacheWith([[['threads'], page]]);
  await optimistic(client, [editThread('2', { pinned: true })], async () => {
    // The new user's page has a thread 2 as well, so a leftover edit of the first user would show
    // up in it as `pinned`.
    await signIn('you');
    client.clear();
    await client.fetchQuery({ queryKey: ['threads'], queryFn: async () => page });
  });
  expect(client.getQueryData(['threads'])).toEqual(page);
});

describe('when the server refuses', () => {
  const refused = new Error('refused');
  // Both edits set the same field, so their order shows: 'b' must win, and a refusal must undo
  // both.
  const edits = [editThread('1', { title: 'a' }), editThread('1', { title: 'b' })];

  test('the data from before the change are restored and loaded again', async () => {
    await signIn('me');
    const client = cacheWith([
      [['threads'], page],
      [['projects'], {}],
    ]);
    const call = optimistic(
      client,
      edits,
      async () => {
        expect(client.getQueryData(['threads'])).toMatchObject({ threads: [{ title: 'b' }, {}] });
        throw refused;
      },
      [['projects']],
    );
    await expect(call).rejects.toBe(refused);
    expect(client.getQueryData(['threads'])).toEqual(page);
    // The query named in the call is marked for reloading, while the threads, restored from before
    // the change, are not.
    expect(client.getQueryState(['projects'])?.isInvalidated).toBe(true);
    expect(client.getQueryState(['threads'])?.isInvalidated).toBe(false);
  });

  test('another change made meanwhile stands', async () => {
    const client = cacheWith([[['threads'], page]]);
    const pin = optimistic(client, [editThread('2', { pinned: true })], async () => {
      // This inner change succeeds while the pin is still running. Undoing the pin by putting back
      // the page from before it would bring thread 1 back.
      await optimistic(client, [dropThreads(isFirst)], async () => {});
      throw refused;
    });
    await expect(pin).rejects.toBe(refused);
    expect(client.getQueryData(['threads'])).toMatchObject({ threads: [page.threads[1]] });
  });

  test('a change refused earlier does not come back with a later one', async () => {
    const client = cacheWith([[['threads'], page]]);
    // Gives a call that stays open until the test refuses it. The real `refuse` exists once `run`
    // was called, so the returned one looks it up at the time of use.
    const refusal = () => {
      let refuse = () => {};
      const run = () =>
        new Promise((_, reject) => {
          refuse = () => reject(refused);
        });
      return { run, refuse: () => refuse() };
    };
    const [first, second] = [refusal(), refusal()];
    const rename = optimistic(client, [editThread('1', { title: 'a' })], first.run);
    const pin = optimistic(client, [editThread('2', { pinned: true })], second.run);
    // Lets both calls reach `run`. Before that, `refuse` would do nothing and the test would wait
    // forever.
    await new Promise(setImmediate);
    first.refuse();
    await expect(rename).rejects.toBe(refused);
    // The title is gone, but the pin stays because its call is still open.
    expect(client.getQueryData(['threads'])).toEqual({
      ...page,
      threads: [page.threads[0], { ...page.threads[1], pinned: true }],
    });
    second.refuse();
    await expect(pin).rejects.toBe(refused);
    // The pin was made on a page that already had the title 'a'. Restoring that page unchanged
    // would bring the refused title back.
    expect(client.getQueryData(['threads'])).toEqual(page);
  });

  test('what was read meanwhile stays', async () => {
    const client = cacheWith([[['threads'], page]]);
    // Has a new thread 3 and still thread 1, so both a return to the old page and a leftover of
    // the drop would show.
    const newer = { ...page, threads: [{ id: 3 }, ...page.threads] };
    const call = optimistic(client, [dropThreads(isFirst)], async () => {
      await client.fetchQuery({ queryKey: ['threads'], queryFn: async () => newer });
      throw refused;
    });
    await expect(call).rejects.toBe(refused);
    expect(client.getQueryData(['threads'])).toEqual(newer);
  });

  test('nothing is restored after another user has signed in', async () => {
    await signIn('me');
    const client = cacheWith([[['threads'], page]]);
    const call = optimistic(client, edits, async () => {
      await signIn('you');
      // Empties the cache for the new user. Restoring the threads after this would put data of
      // 'me' in front of 'you'.
      client.clear();
      throw refused;
    });
    await expect(call).rejects.toBe(refused);
    expect(client.getQueryData(['threads'])).toBeUndefined();
  });
});
