import { type QueryClient, queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { CommunityComment, CommunityPostDetail } from '@/api/endpoints/people/community';
import { patchCachedPost } from '@/community/posts/patchCachedPost';
import { noticeGone } from '@/community/posts/postChanges';
import { retryUnlessGone } from '@/community/posts/usePostPages';
import { isUnanswered, readFailure } from '@/lib/failure';
import { withoutComment } from './commentRows';

export const postQuery = (ownerId: string, postId: string) =>
  queryOptions({
    queryKey: ['community', 'post', ownerId, postId],
    queryFn: ({ client, signal }) =>
      noticeGone(client, postId, api.communityPost(postId, { ownerId, signal })),
    enabled: postId !== '',
    retry: retryUnlessGone,
  });

export type Words = {
  readonly body: string;
  /** The comment that is answered. */
  readonly replyTo: string | null;
};
/** Sent, but nobody has said whether it has arrived. */
type Unsure = Words & { readonly known: ReadonlySet<string> };

export const isCommentGone = (error: unknown) => readFailure(error).code === 'COMMUNITY_COMMENT_GONE';

/** Writes and removes comments below one post, in the cache as at the server. */
export function createPostComments(client: QueryClient, ownerId: string, postId: string) {
  const { queryKey } = postQuery(ownerId, postId);
  let unsure: Unsure | null = null;

  const shown = () => client.getQueryData<CommunityPostDetail>(queryKey)?.comments ?? [];
  const readAgain = () => void client.invalidateQueries({ queryKey }).catch(() => {});

  /** A read that was under way knows nothing of the change: it is done again. */
  async function change(next: (comments: readonly CommunityComment[]) => CommunityComment[], count: number) {
    await client.cancelQueries({ queryKey });
    client.setQueryData<CommunityPostDetail>(
      queryKey,
      (page) => page && { ...page, comments: next(page.comments ?? []) },
    );
    patchCachedPost(client, postId, (post) => ({
      ...post,
      comment_count: Math.max(0, (post.comment_count ?? 0) + count),
    }));
    readAgain();
  }

  async function findSaved({ body, known }: Unsure) {
    const { comments } = await api.communityPost(postId, { ownerId });
    return comments?.find(({ id, mine, body: said }) => mine && said === body && !known.has(id));
  }

  async function deliver(words: Unsure): Promise<CommunityComment> {
    try {
      return await noticeGone(client, postId, api.communityComment(postId, words.body, words.replyTo));
    } catch (error) {
      if (!isUnanswered(error)) throw error;
      unsure = words;
      const saved = await findSaved(words).catch(() => null);
      if (!saved) throw error;
      return saved;
    }
  }

  return {
    readAgain,

    /** Nothing is said twice, however often an answer is lost. */
    async send({ body, replyTo }: Words): Promise<CommunityComment> {
      const again = unsure?.body === body && unsure.replyTo === replyTo ? unsure : null;
      const words = again ?? { body, replyTo, known: new Set(shown().map(({ id }) => id)) };
      const comment = (again && (await findSaved(again))) || (await deliver(words));
      unsure = null;
      await change((comments) => [...comments.filter(({ id }) => id !== comment.id), comment], 1);
      return comment;
    },

    async remove(comment: CommunityComment): Promise<void> {
      const { removed } = await api.communityDeleteComment(comment.id);
      const comments = shown();
      const count = removed ?? comments.length - withoutComment(comments, comment).length;
      await change((now) => withoutComment(now, comment), -count);
    },
  };
}
