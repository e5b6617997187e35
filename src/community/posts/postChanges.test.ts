/*
 * Runs the post changes against a real QueryClient with mocked API calls. The cache holds post "a"
 * both in a feed and on its own page, so each test can see whether an edit reaches both places or
 * only the lists. Promises that are settled by hand fix the order in which answers and edits
 * arrive.
 */
import { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { CommunityPost } from '@/api/endpoints/people/community';
import { ApiError } from '@/api/request/apiError';
import { blockPerson } from '@/people/blockPerson';
import { patchCachedPost } from './patchCachedPost';
import { deletePost, dislikePost, toggleLike } from './postChanges';

/**
 * The cast lets the tests leave out fields that they don't need. The count of 3 is the starting
 * point for the expected 4 and 9.
 */
const post = (id: string, changes: Partial<CommunityPost> = {}): CommunityPost =>
  ({
    id,
    liked: false,
    like_count: 3,
    comment_count: 0,
    author: { id: `author of ${id}` },
    ...changes,
  }) as CommunityPost;

const FEED = ['community', 'feed', 'me'] as const;
const PAGE = ['community', 'post', 'me', 'a'] as const;
/**
 * Each argument becomes one page, in the shape that an infinite query keeps in the cache.
 */
const pages = (...lists: CommunityPost[][]) => ({ pages: lists.map((posts) => ({ posts })), pageParams: [] });

/**
 * first() reads the cache anew on each call, so it shows the first post of the feed as it is at
 * that moment.
 */
function cache() {
  const client = new QueryClient();
  client.setQueryData(FEED, pages([post('a'), post('b')], [post('c')]));
  client.setQueryData(PAGE, { post: post('a'), comments: [] });
  const first = () => client.getQueryData<ReturnType<typeof pages>>(FEED)?.pages[0]?.posts[0];
  return { client, first };
}

const like = jest.spyOn(api, 'communityLike');

/**
 * The executor runs at once, so both functions are already replaced by the real ones when they are
 * returned.
 */
function pendingAnswer<T>() {
  let answer: (value: T) => void = () => {};
  let fail = () => {};
  const promise = new Promise<T>((resolve, reject) => {
    answer = resolve;
    fail = () => reject(new Error('offline'));
  });
  return { promise, answer, fail };
}

test('a like shows at once in all lists, is sent once, and ends with the server’s count', async () => {
  const { client, first } = cache();
  const call = pendingAnswer<{ liked: boolean; like_count: number }>();
  like.mockReturnValueOnce(call.promise);
  const before = client.getQueryData<ReturnType<typeof pages>>(FEED);
  const done = toggleLike(client, post('a'));
  // Stands for a second tap on the post that now looks liked. It must be ignored, otherwise it
  // would send an unlike while the like is still running.
  void toggleLike(client, post('a', { liked: true }));
  // Nothing has been awaited yet, so the edit has to reach the cache within the call itself.
  expect(first()).toMatchObject({ liked: true, like_count: 4 });
  expect(client.getQueryData(PAGE)).toMatchObject({ post: { liked: true, like_count: 4 } });
  // toBe compares identity: the page without post "a" must remain the same object.
  expect(client.getQueryData<ReturnType<typeof pages>>(FEED)?.pages[1]).toBe(before?.pages[1]);

  // This page was requested before the like and arrives after it.
  await client.fetchQuery({
    queryKey: FEED,
    // Here "a" is still unliked with a count of 3, so the pending like has to be applied to this
    // answer as well.
    queryFn: async () => pages([post('a')], [post('c')], [post('d')]),
  });
  expect(first()).toMatchObject({ liked: true, like_count: 4 });

  call.answer({ liked: true, like_count: 9 });
  await done;
  // The server's 9 replaces the estimate of 4.
  expect(first()).toMatchObject({ liked: true, like_count: 9 });
  expect(like).toHaveBeenCalledTimes(1);
});

test('undoing a failed like keeps other changes to the post', async () => {
  const { client, first } = cache();
  const call = pendingAnswer<{ liked: boolean; like_count: number }>();
  like.mockReturnValueOnce(call.promise);
  const done = toggleLike(client, post('a'));
  // This edit falls between the like and its failure. Restoring a copy taken before the like would
  // lose it; the undo only turns the like back, from 4 to 3.
  patchCachedPost(client, 'a', (one) => ({ ...one, comment_count: 1 }));
  call.fail();
  await expect(done).rejects.toThrow('offline');
  expect(first()).toMatchObject({ liked: false, like_count: 3, comment_count: 1 });
});

test('a deleted post disappears from lists, but not from its own page', async () => {
  const { client, first } = cache();
  // The code in the detail, not the status alone, is what makes toggleLike drop the post.
  like.mockRejectedValueOnce(new ApiError(404, 'Gone', { detail: { code: 'COMMUNITY_NOT_FOUND' } }));
  await expect(toggleLike(client, post('a'))).rejects.toThrow('Gone');
  expect(first()).toMatchObject({ id: 'b' });
  // The post's own page keeps it, but with the like undone.
  expect(client.getQueryData(PAGE)).toMatchObject({ post: { id: 'a', liked: false } });
});

test.each([
  ['deleted', 'communityDeletePost', deletePost],
  ['unwanted', 'communityDislike', dislikePost],
] as const)('a post that is gone already counts as %s', async (_, call, change) => {
  const { client, first } = cache();
  // This 404 carries no code. The change must still succeed and take the post off the list.
  jest.spyOn(api, call).mockRejectedValueOnce(new ApiError(404, 'Gone'));
  await change(client, post('a'));
  expect(first()).toMatchObject({ id: 'b' });
});

test('posts of a blocked person disappear, also from pages that were requested before', async () => {
  const { client } = cache();
  jest.spyOn(api, 'communityBlock').mockResolvedValue(null);
  const late = pendingAnswer<ReturnType<typeof pages>>();
  const read = client.fetchQuery({
    queryKey: ['community', 'search', 'me', 'x'],
    // This search starts before the block and is answered after it, with a post of the blocked
    // person in it.
    queryFn: () => late.promise,
  });
  await blockPerson(client, 'author of a');
  const shown = () =>
    JSON.stringify(client.getQueriesData({ queryKey: ['community'] }).map(([, data]) => data));
  // The second page is checked too, because "c" has another author and must stay.
  expect(client.getQueryData(FEED)).toMatchObject({
    pages: [{ posts: [{ id: 'b' }] }, { posts: [{ id: 'c' }] }],
  });
  // Only "e" may be left of this answer.
  late.answer(pages([post('a'), post('e')]));
  await read;
  expect(shown()).toContain('author of e');
  expect(client.getQueryData(['community', 'search', 'me', 'x'])).toMatchObject({
    pages: [{ posts: [{ id: 'e' }] }],
  });
});
