import { type QueryClient, queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { CommunityComment, CommunityPostDetail } from '@/api/endpoints/people/community';
import { addedItems, createSendOrFind, ignoreGone } from '@/api/request/lostAnswers';
import { patchCachedPost } from '@/community/posts/patchCachedPost';
import { noticeGone } from '@/community/posts/postChanges';
import { retryUnlessGone } from '@/community/posts/usePostPages';
import { keepText, keptText } from '@/composer/drafts/useKeptText';
import { isUnanswered, readFailure } from '@/lib/failure';
import { parseJson } from '@/lib/parseJson';
import { list, plainText, text } from '@/lib/readers';
import { createStore } from '@/lib/store';
import { whileMarked } from '@/lib/whileMarked';
import { isDeletedWith } from './commentRows';

export const postQuery = (ownerId: string, postId: string) =>
  queryOptions({
    queryKey: ['community', 'post', ownerId, postId],
    queryFn: ({ client, signal }) =>
      noticeGone(client, postId, api.communityPost(postId, { ownerId, signal })),
    enabled: postId !== '',
    retry: retryUnlessGone,
  });

export const commentDraft = (postId: string) => `comment:${postId}`;

const sentDraft = (postId: string) => `sent-comment:${postId}`;

/** A comment is stored while it is being sent, with the ids of the user's older comments that have the same text. */
function readSent(postId: string) {
  const [what, ...ids] = list(text)(parseJson(keptText(sentDraft(postId)) ?? '')) ?? [];
  return { what, older: ids.map((id) => ({ id })) };
}
const keepSent = (postId: string, what: string, older: readonly CommunityComment[]) =>
  keepText(sentDraft(postId), JSON.stringify([what, ...older.map(({ id }) => id)]));

const answeredDraft = (postId: string) => `answered:${postId}`;
export const keptAnswered = (postId: string) => keptText(answeredDraft(postId));
/**
 * Stores the answered comment only together with a text: alone, it would count as an unsent draft when the
 * user signs out.
 */
export function keepAnswered(postId: string, answered: CommunityComment | null) {
  if (!keptText(commentDraft(postId)) && keptText(sentDraft(postId))) keepText(sentDraft(postId), null);
  const id = (keptText(commentDraft(postId)) && answered?.id) || null;
  if (id !== keptAnswered(postId)) keepText(answeredDraft(postId), id);
}

type Words = {
  readonly body: string;
  readonly replyTo: string | null;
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

  const shown = () => client.getQueryData<CommunityPostDetail>(queryKey)?.comments ?? [];
  const readAgain = () => void client.invalidateQueries({ queryKey }).catch(() => {});

  /** A read that is already running lacks the change, so it is cancelled and repeated. */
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

  return {
    readAgain,
    deletingIds,

    async send({ body, replyTo }: Words): Promise<CommunityComment> {
      const known = shown();
      const isSame = (one: CommunityComment) => one.mine && one.body === plainText(body);
      const what = [postId, replyTo, body].join('\n');
      const find = async (before: readonly Pick<CommunityComment, 'id'>[]) => {
        const { comments } = await api.communityPost(postId, { ownerId });
        return addedItems(before, comments).find(isSame);
      };
      // If the page was closed while sending, the text is still in the field and may be sent again.
      const last = readSent(postId);
      const isSecondTry = last.what === what;
      const arrivedBefore = isSecondTry && (await find(last.older));
      if (!isSecondTry) keepSent(postId, what, known.filter(isSame));
      const comment =
        arrivedBefore ||
        (await sendOnce(
          what,
          () => noticeGone(client, postId, api.communityComment(postId, body, replyTo)),
          () => find(known),
        ).catch((failure: unknown) => {
          if (!isUnanswered(failure)) keepText(sentDraft(postId), null);
          throw failure;
        }));
      keepText(sentDraft(postId), null);
      await change((comments) => [...comments.filter(({ id }) => id !== comment.id), comment], 1);
      return comment;
    },

    async remove(comment: CommunityComment): Promise<void> {
      const isPart = isDeletedWith(comment);
      const ids = shown()
        .filter(isPart)
        .map(({ id }) => id);
      await whileMarked(deletingIds, ids, async () => {
        const answer = await api.communityDeleteComment(comment.id).catch(ignoreGone);
        const count = answer?.removed ?? shown().filter(isPart).length;
        await change((now) => now.filter((one) => !isPart(one)), -count);
      });
    },
  };
}
