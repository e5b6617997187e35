/*
 * Tests the community through its routes, as signed-in visitors would use it. They cover paging
 * while the feed changes, posting the same work twice, refused posts, blocking and the removal of
 * threads. Most go through visitor, which signs an account in and wraps its calls; where share
 * access matters, the routes outside the community are called directly.
 */
import { BEN, CLEO, DORA } from '../account/seededAccounts';
import { seededFileId } from '../files/state';
import { serviceForTests } from '../testing/serviceForTests';
import { TALKED_ABOUT } from './seededPosts';

const { call, signIn } = serviceForTests();

const APP_OFF = 'a1000000-0000-4000-8000-000000000003';

type Post = { id: string; author: { id: string }; headline: string };

/**
 * Both helpers give just the body and drop the status, so a refusal shows up as a body with a
 * detail. The page helper also narrows the answer to posts and cursor, which lets tests compare it
 * whole.
 */
async function visitor(account: string) {
  const token = await signIn(`${account}@example.com`);
  const ask = async (method: string, path: string, body?: unknown) =>
    (await call(method, `/community${path}`, body, token)).body;
  const page = async (path: string) => {
    const { posts, next_cursor } = (await ask('GET', path)) as { posts: Post[]; next_cursor: string };
    return { posts, next_cursor };
  };
  return { ask, page };
}

test('every post comes once, also when one is written or deleted between two pages', async () => {
  const anna = await visitor('anna');
  const first = await anna.page('/feed');
  // The cursor of the first page is built from this post. Disliking it, and posting a new file,
  // after that page was read checks that the second page needs neither the post itself nor a fixed
  // offset.
  const last = first.posts.at(-1)?.id;
  const file = { kind: 'file', file_id: seededFileId(4), headline: 'New', caption: '', topics: [] };
  await anna.ask('POST', '/posts', file);
  await anna.ask('PUT', `/posts/${last}/dislike`);
  const second = await anna.page(`/feed?cursor=${first.next_cursor}`);
  const third = await anna.page(`/feed?cursor=${second.next_cursor}`);
  const ids = [first, second, third].flatMap(({ posts }) => posts.map(({ id }) => id));
  // Pages of 20 give 20 + 20 + 5 = 45 ids. As many distinct ids means that none came twice, and
  // the empty cursor that the third page is the last. The new post is later than the cursor, so it
  // shows only when the feed is read from the start.
  expect([ids.length, new Set(ids).size, third.next_cursor]).toEqual([45, 45, '']);
  expect((await anna.page('/feed')).posts[0]?.headline).toBe('New');
});

test('a second post of the same file changes the first, and keeps its topics', async () => {
  const anna = await visitor('anna');
  const post = (headline: string, topics: string[]) =>
    anna.ask('POST', '/posts', { kind: 'file', file_id: seededFileId(1), headline, caption: '', topics });
  expect(await post('One', ['Tides'])).toMatchObject({ updated: false });
  // The empty list of topics must not wipe the old one. The post is then looked up under "tides"
  // though it was filed under "Tides", so the lookup has to ignore case.
  expect(await post('Two', [])).toMatchObject({ updated: true });
  expect((await anna.page('/topics/posts?name=tides')).posts).toMatchObject([{ headline: 'Two' }]);
});

test('who corrects a post doesn’t open its work again', async () => {
  const [anna, token] = [await visitor('anna'), await signIn()];
  const access = `/share-access/file/${seededFileId(3)}`;
  const visibility = async () => (await call('GET', access, undefined, token)).body.visibility;
  const post = { kind: 'file', file_id: seededFileId(3), headline: 'Tides', caption: '' };
  await anna.ask('POST', '/posts', post);
  expect(await visibility()).toBe('link');
  // The owner closes the file between the two posts. The second one only corrects the first, and
  // opening the work is reserved for new posts.
  await call('PUT', access, { visibility: 'private' }, token);
  await anna.ask('POST', '/posts', { ...post, headline: 'Tides of May' });
  expect(await visibility()).toBe('private');
});

// Each row is stopped by a different check. The file of another account gets the same code as one
// that doesn't exist, and the unsafe caption needs a file that may be posted, because the work is
// checked before the texts.
test.each([
  ['an app that is off', { kind: 'app', app_id: APP_OFF }, 'COMMUNITY_APP_OFF'],
  ['somebody else’s file', { kind: 'file', file_id: seededFileId(60) }, 'COMMUNITY_TARGET_GONE'],
  ['a chat', { kind: 'chat' }, 'COMMUNITY_BAD_KIND'],
  ['bad words', { kind: 'file', file_id: seededFileId(2), caption: 'Demo unsafe' }, 'UGC_CONTENT_UNSAFE'],
])('%s can’t be posted', async (_, post, code) => {
  const anna = await visitor('anna');
  expect(await anna.ask('POST', '/posts', post)).toEqual({ detail: { code } });
});

test('who is blocked is gone on both sides, with posts, comments and friendship', async () => {
  const [anna, cleo] = [await visitor('anna'), await visitor('cleo')];
  const authors = async (who: typeof anna) => (await who.page('/feed')).posts.map(({ author }) => author.id);
  const said = async () => {
    const { comments } = await anna.ask('GET', `/posts/${TALKED_ABOUT}`);
    return JSON.stringify(comments);
  };
  // Makes sure that Cleo's posts and comment are there before the block; otherwise their absence
  // afterwards would prove nothing.
  expect([await authors(anna), await said()]).toEqual([
    expect.arrayContaining([BEN, CLEO, DORA]),
    expect.stringContaining(`"author":{"id":"${CLEO}"`),
  ]);
  await anna.ask('POST', `/users/${CLEO}/block`);
  expect(await authors(anna)).not.toContain(CLEO);
  expect(await said()).not.toContain(`"author":{"id":"${CLEO}"`);
  // Only Anna has blocked, but Cleo's feed and search are checked as well, since one block has to
  // work in both directions.
  expect((await cleo.page('/feed')).posts.some(({ headline }) => headline === 'New')).toBe(false);
  expect(await cleo.ask('GET', '/search?type=users&q=anna')).toEqual({ users: [] });
});

test('the answer to a comment goes with it', async () => {
  const dora = await visitor('dora');
  const say = (body: string, reply_to?: unknown) =>
    dora.ask('POST', `/posts/${TALKED_ABOUT}/comments`, { body, reply_to });
  const first = await say('First');
  const answer = await say('Answer', first.id);
  // An answer to an answer hangs on the first comment too, so threads are one level deep.
  expect(await say('Answer to the answer', answer.id)).toMatchObject({ parent_id: first.id });
  // Three are removed: the comment and both answers, which carry its id as their parent. The
  // answer is then gone as well and can't be replied to.
  expect(await dora.ask('DELETE', `/comments/${first.id}`)).toEqual({ removed: 3 });
  expect(await say('Too late', answer.id)).toEqual({ detail: { code: 'COMMUNITY_COMMENT_GONE' } });
});
