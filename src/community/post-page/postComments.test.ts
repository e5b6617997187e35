/*
 * Tests the order of comment rows, and the sending and deleting of comments when responses get
 * lost, come late or never arrive. The cache is a real `QueryClient`; only the API calls are
 * replaced. Each scenario is set up by the order in which the mocked reads and writes are queued,
 * so that order has to match the requests `createPostComments` makes.
 */
import { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { CommunityComment, CommunityPostDetail } from '@/api/endpoints/people/community';
import { ApiError } from '@/api/request/apiError';
import { threadRows } from './commentRows';
import { createPostComments, postQuery } from './postComments';

/**
 * Author and text are derived from the id, so they differ between comments unless a test overrides
 * them.
 */
const comment = (id: string, changes: Partial<CommunityComment> = {}): CommunityComment => ({
  id,
  author: { id: `author of ${id}` },
  body: `text of ${id}`,
  ...changes,
});
const page = (...comments: CommunityComment[]): CommunityPostDetail => ({
  post: { id: 'post', comment_count: comments.length },
  comments,
});
/**
 * Owner and post must be the same as in `postWith`, or the tests would look at another cache
 * entry.
 */
const query = postQuery('me', 'post');

/**
 * Each call creates its own cache, so two calls behave like two separate pages that share only the
 * kept drafts and module state.
 */
function postWith(...comments: CommunityComment[]) {
  const client = new QueryClient();
  client.setQueryData(query.queryKey, page(...comments));
  // Returns the count and the ids, such as `[2, 'a b']`, so that one comparison covers both.
  const shown = () => {
    const { post, comments: now } = client.getQueryData(query.queryKey) ?? page();
    return [post.comment_count, now?.map(({ id }) => id).join(' ')];
  };
  return { client, shown, ...createPostComments(client, 'me', 'post') };
}

const write = jest.spyOn(api, 'communityComment');
const read = jest.spyOn(api, 'communityPost');
// Also drops queued answers that a test didn't use up, which would otherwise reach the next test.
afterEach(() => jest.resetAllMocks());

test('replies are listed below the first comment of their thread, and name the person if they answer another one', () => {
  const to = (id: string, name: string) => ({ reply_to: { id: `author of ${id}`, name } });
  // `early` comes before the comment it answers, the parent of `lost` is absent, and `deep`
  // answers an answer, which starts no thread.
  const rows = threadRows([
    comment('early', { parent_id: 'b', ...to('b', 'Bea') }),
    comment('a'),
    comment('b'),
    comment('lost', { parent_id: 'deleted', ...to('a', 'Ann') }),
    comment('to-a', { parent_id: 'a', ...to('a', 'Ann') }),
    comment('to-b', { parent_id: 'a', ...to('b', 'Bea') }),
    comment('deep', { parent_id: 'to-a', ...to('to-a', 'Tom') }),
  ]);
  const drawn = rows.map(({ comment: { id }, isReply, replyName }) =>
    [isReply ? `- ${id}` : id, replyName].filter(Boolean).join(' @'),
  );
  // `to-a` answers Ann, who began the thread, so no name is shown; `to-b` answers Bea in Ann's
  // thread and names her.
  expect(drawn).toEqual(['a', '- to-a', '- to-b @Bea', 'b', '- early', 'lost', 'deep']);
});

test('a comment that was saved despite a lost answer is not sent twice', async () => {
  const { client, send, shown } = postWith(comment('a'));
  // The app shows several empty lines as one.
  const mine = comment('b', { body: 'Hello\n\nAnna', mine: true });
  const words = { body: 'Hello\n\n\nAnna', replyToId: null };
  // Both the write and the search after it fail, so `send` can't know whether the comment was
  // saved and has to keep its note.
  write.mockRejectedValueOnce(new ApiError(0, 'offline'));
  read.mockRejectedValueOnce(new ApiError(0, 'offline'));
  await expect(send(words)).rejects.toThrow('offline');
  read.mockResolvedValueOnce(page(comment('a'), mine));
  const openedAnew = createPostComments(client, 'me', 'post');
  expect(await openedAnew.send(words)).toBe(mine);
  expect([shown(), write.mock.calls.length]).toEqual([[2, 'a b'], 1]);
});

test('a comment that was saved after its page had closed is not sent twice by the next page', async () => {
  const old = comment('a', { body: 'Thanks', mine: true });
  const mine = comment('b', { body: 'Thanks', mine: true });
  // Never settles, like a request whose page closed before the response.
  write.mockReturnValue(new Promise(() => {}));
  void postWith(old).send({ body: 'Thanks', replyToId: null });
  // The first read doesn't contain the comment yet, so the next page writes again. Later reads
  // contain `b`, which the third attempt must find instead of the older `a` with the same text.
  read.mockResolvedValueOnce(page(old)).mockResolvedValue(page(old, mine));
  const next = postWith(old);
  void next.send({ body: 'Thanks', replyToId: null });
  // Lets the waiting promise steps run until the second write has started.
  await new Promise(setImmediate);
  expect(write).toHaveBeenCalledTimes(2);
  expect(await next.send({ body: 'Thanks', replyToId: null })).toBe(mine);
  expect(write).toHaveBeenCalledTimes(2);
});

test('a request that began before a change neither drops the new comment nor brings back the deleted one', async () => {
  const { client, send, remove, shown } = postWith(comment('a'), comment('b', { parent_id: 'a' }));
  // Holds back every read, so that the outdated answers arrive after both changes.
  const lateReads: (() => void)[] = [];
  read.mockImplementation(
    () =>
      new Promise((resolve) => {
        lateReads.push(() => resolve(page(comment('a'), comment('b', { parent_id: 'a' }))));
      }),
  );
  const reading = client.fetchQuery(query).catch(() => {});
  write.mockResolvedValueOnce(comment('c'));
  await send({ body: 'New', replyToId: null });
  jest.spyOn(api, 'communityDeleteComment').mockResolvedValueOnce({ removed: 2 });
  await remove(comment('a'));
  for (const answer of lateReads) answer();
  await reading;
  // The count goes from 2 to 3 with the new comment, then down by the 2 removed ones to 1.
  expect(shown()).toEqual([1, 'c']);
});
