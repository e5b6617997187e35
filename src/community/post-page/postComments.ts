/*
 * Defines the query for a post and the operations that send and delete its comments. Before a
 * comment is sent, a note of it is kept on the device, and it is removed once the outcome is
 * known; a later attempt with the same text uses that note to search the server first. Both
 * operations end in `changeComments`, which edits the cache at once and then has the post read
 * again.
 */
import { type QueryClient, queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { CommunityComment, CommunityPostDetail } from '@/api/endpoints/people/community';
import { addedItems, createSendOrFind, ignoreGone } from '@/api/request/lostAnswers';
import { patchCachedPost } from '@/community/posts/patchCachedPost';
import { dropPostIfGone } from '@/community/posts/postChanges';
import { retryUnlessGone } from '@/community/posts/usePostPages';
import { isUnanswered, readFailure } from '@/lib/failure';
import { plainText } from '@/lib/readers';
import { createStore } from '@/lib/store';
import { whileMarked } from '@/lib/whileMarked';
import { forgetCommentInFlight, readCommentInFlight, saveCommentInFlight } from './commentDrafts';
import { isDeletedWith } from './commentRows';

/**
 * The owner is part of the key, so two accounts on one device don't share a cached post.
 */
export const postQuery = (ownerId: string, postId: string) =>
  queryOptions({
    queryKey: ['community', 'post', ownerId, postId],
    // Passing on the signal lets `cancelQueries` abort the request itself.
    queryFn: ({ client, signal }) =>
      dropPostIfGone(client, postId, api.communityPost(postId, { ownerId, signal })),
    enabled: postId !== '',
    retry: retryUnlessGone,
  });

type NewComment = {
  readonly body: string;
  readonly replyToId: string | null;
};
/** Shared by all pages: after a failure, the user may reopen the post and send the same text again. */
const sendOnce = createSendOrFind<CommunityComment>();

export const isCommentGone = (error: unknown) => readFailure(error).code === 'COMMUNITY_COMMENT_GONE';

/**
 * Sends and deletes comments of one post, and updates the cache. After a lost response, looks for the comment
 * on the server before sending the same text again.
 */
export function createPostComments(client: QueryClient, ownerId: string, postId: string) {
  const { queryKey } = postQuery(ownerId, postId);
  const deletingIds = createStore<ReadonlySet<string>>(new Set());

  const cachedComments = () => client.getQueryData<CommunityPostDetail>(queryKey)?.comments ?? [];
  const reload = () => void client.invalidateQueries({ queryKey }).catch(() => {});

  /** A read that is already running lacks the change, so it is cancelled and repeated. */
  async function changeComments(
    change: (comments: readonly CommunityComment[]) => CommunityComment[],
    addedCount: number,
  ) {
    // Must finish before the cache is written: an older read that ends afterwards would overwrite
    // the change.
    await client.cancelQueries({ queryKey });
    client.setQueryData<CommunityPostDetail>(
      queryKey,
      (page) => page && { ...page, comments: change(page.comments ?? []) },
    );
    // A missing count is taken as 0, and the result never falls below 0: 5 with -2 gives 3, 1 with
    // -2 gives 0.
    patchCachedPost(client, postId, (post) => ({
      ...post,
      comment_count: Math.max(0, (post.comment_count ?? 0) + addedCount),
    }));
    reload();
  }

  return {
    reload,
    deletingIds,

    async send({ body, replyToId }: NewComment): Promise<CommunityComment> {
      const commentsBefore = cachedComments();
      // The cached text is compared with the plain form of the typed one, because the two can
      // differ in details such as repeated empty lines.
      const isSame = (one: CommunityComment) => one.mine && one.body === plainText(body);
      // The answered comment belongs to the key, so the same words sent as an answer elsewhere
      // don't pass for a second try.
      const commentKey = [postId, replyToId, body].join('\n');
      // Asks the server directly and ignores comments known before. If the user already had
      // "Thanks" as `a` and the server now lists `a` and `b`, only `b` counts as the new one.
      const findNew = async (before: readonly Pick<CommunityComment, 'id'>[]) => {
        const { comments } = await api.communityPost(postId, { ownerId });
        return addedItems(before, comments).find(isSame);
      };
      // If the page was closed while sending, the text is still in the field and may be sent again.
      const interrupted = readCommentInFlight(postId);
      const isSecondTry = interrupted.content === commentKey;
      // Uses the copies noted at the first attempt, since the current cache may already contain
      // the comment in question.
      const alreadySent = isSecondTry && (await findNew(interrupted.earlierCopies));
      // A second try keeps the old note. A new one could list the comment that did get saved among
      // the earlier copies, and the search would then skip it.
      if (!isSecondTry) saveCommentInFlight(postId, commentKey, commentsBefore.filter(isSame));
      const comment =
        alreadySent ||
        (await sendOnce(
          commentKey,
          () => dropPostIfGone(client, postId, api.communityComment(postId, body, replyToId)),
          () => findNew(commentsBefore),
        ).catch((failure: unknown) => {
          // If the server did answer, the outcome is clear and the note can go. Without an answer
          // the comment may have been saved, so the note stays for the next attempt.
          if (!isUnanswered(failure)) forgetCommentInFlight(postId);
          throw failure;
        }));
      forgetCommentInFlight(postId);
      // A read may already have brought the comment into the cache, so the same id is taken out
      // before it is appended.
      await changeComments((comments) => [...comments.filter(({ id }) => id !== comment.id), comment], 1);
      return comment;
    },

    async remove(comment: CommunityComment): Promise<void> {
      const isRemoved = (one: CommunityComment) => isDeletedWith(comment, one);
      // Includes the cached answers, so they are marked as being deleted along with their comment.
      const ids = cachedComments()
        .filter(isRemoved)
        .map(({ id }) => id);
      await whileMarked(deletingIds, ids, async () => {
        const answer = await api.communityDeleteComment(comment.id).catch(ignoreGone);
        // The server's number comes first, as it may include answers that aren't cached. Without
        // it, the cached comments are counted.
        const count = answer?.removed ?? cachedComments().filter(isRemoved).length;
        await changeComments((now) => now.filter((one) => !isRemoved(one)), -count);
      });
    },
  };
}
