/*
 * Changes posts on the server and in the cache together. A like is shown first and then confirmed
 * or undone, while deleting and disliking wait for the server before the post leaves the lists.
 * The cache edits come from patchCachedPost, so they reach the lists and the post's own page
 * alike.
 */
import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { CommunityPost } from '@/api/endpoints/people/community';
import { ignoreGone } from '@/api/request/lostAnswers';
import { optimisticWithoutReload } from '@/cache/optimistic';
import { readFailure } from '@/lib/failure';
import { dropPosts, editPosts, onlyPost, patchCachedPost } from './patchCachedPost';

/** A page that was loaded during the request may already contain the like, which must not be counted twice. */
function withLike(post: CommunityPost, liked: boolean): CommunityPost {
  if (Boolean(post.liked) === liked) return post;
  // A missing count is taken as 0, and an unlike never takes it below 0.
  const count = (post.like_count ?? 0) + (liked ? 1 : -1);
  return { ...post, liked, like_count: Math.max(0, count) };
}

/** If the server answers that the post no longer exists, removes the post from all lists. */
export async function dropPostIfGone<T>(client: QueryClient, postId: string, call: Promise<T>): Promise<T> {
  try {
    return await call;
  } catch (error) {
    // The error is thrown again after the removal, so the caller still learns that its request
    // failed.
    if (readFailure(error).code === 'COMMUNITY_NOT_FOUND') await dropPosts(client, ({ id }) => id === postId);
    throw error;
  }
}

/**
 * Ids of posts whose like is being sent. It is shared by all callers, so the same post can't be
 * toggled from two places at once.
 */
const savingLikes = new Set<string>();

export async function toggleLike(client: QueryClient, { id, liked }: CommunityPost): Promise<void> {
  if (savingLikes.has(id)) return;
  savingLikes.add(id);
  const willLike = !liked;
  // The undo is the opposite edit rather than a stored copy, which keeps other changes made to the
  // post meanwhile.
  const edit = editPosts(
    onlyPost(id, (post) => withLike(post, willLike)),
    onlyPost(id, (post) => withLike(post, !willLike)),
  );
  try {
    const call = optimisticWithoutReload(client, [edit], () => api.communityLike(id, willLike));
    const answer = await dropPostIfGone(client, id, call);
    // Fields that the answer lacks keep their optimistic value.
    patchCachedPost(client, id, (post) => ({
      ...post,
      liked: answer.liked ?? willLike,
      like_count: answer.like_count ?? post.like_count,
    }));
  } finally {
    // Runs after failures too; otherwise the post could not be liked again until a restart.
    savingLikes.delete(id);
  }
}

export async function deletePost(client: QueryClient, { id }: CommunityPost): Promise<void> {
  // A post that is gone already counts as deleted. Other errors leave here, before the lists are
  // touched.
  await api.communityDeletePost(id).catch(ignoreGone);
  await dropPosts(client, (post) => post.id === id);
  // The author's profile shows the number of posts.
  client.invalidateQueries({ queryKey: ['community', 'user'] }).catch(() => {});
}

export async function dislikePost(client: QueryClient, { id }: CommunityPost): Promise<void> {
  await api.communityDislike(id).catch(ignoreGone);
  await dropPosts(client, (post) => post.id === id);
}
