/*
 * Loads one post with its comments and gives the page what it needs to show, send and delete them.
 * The post and its comments come from a query, and commentActions works on the same queryClient.
 * The comment to reply to is local state backed by the stored drafts, so the choice can outlast
 * the page. A failed send or deletion ends in a toast, and a comment found to be gone also
 * triggers a reload.
 */
import { useQuery } from '@tanstack/react-query';
import { useCallback, useMemo, useRef, useState } from 'react';
import type { CommunityComment } from '@/api/endpoints/people/community';
import { queryClient } from '@/cache/queryClient';
import { communityError } from '@/community/texts/communityError';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { useRefetchOnFocus } from '@/navigation/useRefetchOnFocus';
import { useOneAtATime } from '@/ui/controls/useOneAtATime';
import { useToast } from '@/ui/notices/useToast';
import { keepReplyTo, keptReplyToId } from './commentDrafts';
import { isDeletedWith, threadRows } from './commentRows';
import { createPostComments, isCommentGone, postQuery } from './postComments';

/** The comment to which the user replies; null if the user comments on the post itself. */
function useReplyTo(postId: string, comments: readonly CommunityComment[] | null | undefined) {
  // Renders again once the stored drafts have loaded.
  useComposerDraftsReady();
  /** Undefined until the user chooses on this page: until then, the stored choice counts. */
  const [chosenComment, setChosenComment] = useState<CommunityComment | null>();
  const setReplyTo = useCallback(
    (comment: CommunityComment | null) => {
      setChosenComment(comment);
      keepReplyTo(postId, comment);
    },
    [postId],
  );
  const keptId = keptReplyToId(postId);
  // Null is a choice too: it means the post itself and must not fall back to the stored id. With
  // 'c7' stored, undefined looks up 'c7' in the loaded comments, while null stays null even if
  // 'c7' is among them.
  const replyTo = chosenComment === undefined ? comments?.find(({ id }) => id === keptId) : chosenComment;
  return { replyTo: replyTo ?? null, setReplyTo };
}

export function useComments(ownerId: string, postId: string) {
  const strings = useCommunityStrings();
  const toast = useToast();
  const query = postQuery(ownerId, postId);
  const page = useQuery(query);
  useRefetchOnFocus(query.queryKey);
  const [commentActions] = useState(() => createPostComments(queryClient, ownerId, postId));
  const { replyTo, setReplyTo } = useReplyTo(postId, page.data?.comments);
  const { busy: isSending, run } = useOneAtATime();
  const latestReplyTo = useRef(replyTo);
  // remove reads this after its await, when the user may have picked another comment; the replyTo
  // in its own closure would be stale by then.
  latestReplyTo.current = replyTo;
  const comments = page.data?.comments;
  const rows = useMemo(() => threadRows(comments ?? []), [comments]);

  const showError = (error: unknown) => {
    toast.show(communityError(error, strings), 'error');
    if (isCommentGone(error)) commentActions.reload();
  };

  const send = async (text: string): Promise<CommunityComment | null> => {
    const body = text.trim();
    if (!body) return null;
    try {
      const comment = await run(() => commentActions.send({ body, replyToId: replyTo?.id ?? null }));
      // run may resolve without a comment; the reply choice then stays as it is.
      if (comment) setReplyTo(null);
      return comment ?? null;
    } catch (error) {
      // Drops the reply choice when a comment is gone, so that the next try doesn't send the same
      // id; after other errors the choice stays.
      if (isCommentGone(error)) setReplyTo(null);
      showError(error);
      return null;
    }
  };

  const remove = async (comment: CommunityComment) => {
    try {
      await commentActions.remove(comment);
      if (latestReplyTo.current && isDeletedWith(comment, latestReplyTo.current)) setReplyTo(null);
    } catch (error) {
      showError(error);
    }
  };

  return {
    page,
    rows,
    /** The server counts all comments but may send only some of them. */
    count: Math.max(page.data?.post.comment_count ?? 0, rows.length),
    replyTo,
    setReplyTo,
    isSending,
    deletingIds: commentActions.deletingIds.use(),
    send,
    remove,
  };
}
