/*
 * Checks that a repeated post is listed once, and that empty pages and pages without posts do no
 * harm.
 */
import { postsOf } from './usePostPages';

test('a post that is on two pages is listed once, where it came first', () => {
  const pages = [['a', 'b'], ['b', 'c'], []].map((ids) => ({ posts: ids.map((id) => ({ id })) }));
  expect(postsOf([...pages, {}]).map(({ id }) => id)).toEqual(['a', 'b', 'c']);
});
