/*
 * Decides which posts and comments a viewer gets to see. A post is joined with its app or file,
 * whose current sharing then counts, so closing a work hides its post without any change to the
 * post itself.
 */
import type { State } from '../features';
import { isPasswordActive } from '../sharing/access';
import { areBlocked } from './blocks';
import type { Comment, Post } from './state';

/**
 * Gives null when the work is gone or belongs to another account than the post's author. A file
 * also needs a share, since that holds its access settings.
 */
export function workOf(state: State, { kind, workId, authorId }: Pick<Post, 'kind' | 'workId' | 'authorId'>) {
  if (kind === 'app') {
    const app = state.apps.apps.find((one) => one.id === workId && one.accountId === authorId);
    return app ? { kind, app, access: app } : null;
  }
  const file = state.files.library.find((one) => one.id === workId && one.accountId === authorId);
  const share = state.sharing.shares.find((one) => one.kind === 'file' && one.fileId === workId);
  return file && share?.kind === 'file' ? { kind, file, access: share } : null;
}

/** Others see a post only while its app or file is open to everybody. */
const isOpen = (state: State, post: Post) => {
  const access = workOf(state, post)?.access;
  return access?.visibility === 'link' && !isPasswordActive(access);
};

/**
 * Authors still see their own post when its work is closed, but not when workOf finds none. The
 * filter yields a new array, so sorting leaves the state alone. Newest come first; equal times are
 * ordered by id to keep the list stable.
 */
export const visiblePosts = (state: State, viewerId: string): Post[] =>
  state.community.posts
    .filter(
      (post) =>
        (isOpen(state, post) || post.authorId === viewerId) &&
        workOf(state, post) &&
        !areBlocked(state, viewerId, post.authorId) &&
        !state.community.disliked.some((one) => one.accountId === viewerId && one.postId === post.id),
    )
    .sort((a, b) => b.at.localeCompare(a.at) || b.id.localeCompare(a.id));

export const visibleComments = (state: State, viewerId: string, postId: string): Comment[] =>
  state.community.comments.filter(
    (one) => one.postId === postId && !areBlocked(state, viewerId, one.authorId),
  );
