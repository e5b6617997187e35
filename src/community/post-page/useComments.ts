import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useCallback, useMemo, useRef, useState } from 'react';
import type { CommunityComment } from '@/api/endpoints/people/community';
import { queryClient } from '@/cache/queryClient';
import { pollEvery } from '@/cache/queryRetries';
import { communityError } from '@/community/texts/communityError';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { useFreshOnFocus } from '@/navigation/useFreshOnFocus';
import { useOneAtATime } from '@/ui/controls/useOneAtATime';
import { useToast } from '@/ui/toast/ToastProvider';
import { isDeletedWith, threadRows } from './commentRows';
import { createPostComments, isCommentGone, keepAnswered, keptAnswered, postQuery } from './postComments';

const pollWhileVisible = pollEvery(10_000);

function useAnswered(postId: string, comments: readonly CommunityComment[] | null | undefined) {
  useComposerDraftsReady();
  const [chosen, choose] = useState<CommunityComment | null>();
  const answer = useCallback(
    (comment: CommunityComment | null) => {
      choose(comment);
      keepAnswered(postId, comment);
    },
    [postId],
  );
  const keptId = keptAnswered(postId);
  const answered = chosen === undefined ? comments?.find(({ id }) => id === keptId) : chosen;
  return { answered: answered ?? null, answer };
}

export function useComments(ownerId: string, postId: string) {
  const strings = useCommunityStrings();
  const toast = useToast();
  const query = postQuery(ownerId, postId);
  const page = useQuery({ ...query, ...(useIsFocused() && pollWhileVisible) });
  useFreshOnFocus(query.queryKey);
  const [changes] = useState(() => createPostComments(queryClient, ownerId, postId));
  const { answered, answer } = useAnswered(postId, page.data?.comments);
  const { busy: isSending, run } = useOneAtATime();
  const newestAnswered = useRef(answered);
  newestAnswered.current = answered;
  const comments = page.data?.comments;
  const rows = useMemo(() => threadRows(comments ?? []), [comments]);

  const tell = (error: unknown) => {
    toast.show(communityError(error, strings), 'error');
    if (isCommentGone(error)) changes.readAgain();
  };

  const send = async (text: string): Promise<CommunityComment | null> => {
    const body = text.trim();
    if (!body) return null;
    try {
      const comment = await run(() => changes.send({ body, replyTo: answered?.id ?? null }));
      if (comment) answer(null);
      return comment ?? null;
    } catch (error) {
      if (isCommentGone(error)) answer(null);
      tell(error);
      return null;
    }
  };

  const remove = async (comment: CommunityComment) => {
    try {
      await changes.remove(comment);
      if (newestAnswered.current && isDeletedWith(comment)(newestAnswered.current)) answer(null);
    } catch (error) {
      tell(error);
    }
  };

  return {
    page,
    rows,
    /** The server counts all comments but may send only some of them. */
    count: Math.max(page.data?.post.comment_count ?? 0, rows.length),
    answered,
    answer,
    isSending,
    deletingIds: changes.deletingIds.use(),
    send,
    remove,
  };
}
