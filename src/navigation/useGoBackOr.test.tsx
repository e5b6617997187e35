/*
 * Checks that the function from `useGoBackOr` navigates only while its page has focus.
 */
import { router } from 'expo-router';
import { act, renderRouter } from 'expo-router/testing-library';
import { useGoBackOr } from './useGoBackOr';

const Empty = () => null;

let leave = () => false;
function Post() {
  leave = useGoBackOr(() => router.replace('/posts'));
  return null;
}

test("a page that is already closed doesn't navigate back again", () => {
  const { getPathname } = renderRouter({ posts: Empty, user: Empty, post: Post }, { initialUrl: '/posts' });
  act(() => router.push('/user'));
  act(() => router.push('/post'));
  // Keeps the function of the first Post, as the next Post overwrites `leave`. Its page is closed
  // by then, so it must return false and stay on /user.
  const late = leave;
  act(() => router.back());
  act(() => expect(late()).toBe(false));
  expect(getPathname()).toBe('/user');

  act(() => router.push('/post'));
  act(() => expect(leave()).toBe(true));
  expect(getPathname()).toBe('/user');
});
