import { useQuery } from '@tanstack/react-query';
import { useCallback, useMemo, useRef, useState } from 'react';
import type { CommunityComment } from '@/api/endpoints/people/community';
import { queryClient } from '@/cache/queryClient';
import { communityError } from '@/community/texts/communityError';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { useFreshOnFocus } from '@/navigation/useFreshOnFocus';
import { useToast } from '@/ui/toast/ToastProvider';
import { threadRows, withoutComment } from './commentRows';
import { createPostComments, isCommentGone, postQuery } from './postComments';

/** A post with what is said about it, and the comment that the user is answering. */
export function useComments(ownerId: string, postId: string) {
  const strings = useCommunityStrings();
  const toast = useToast();
  const query = postQuery(ownerId, postId);
  const page = useQuery(query);
  // Others go on talking while the user is elsewhere.
  useFreshOnFocus(query.queryKey);
  const [changes] = useState(() => createPostComments(queryClient, ownerId, postId));
  const [answered, answer] = useState<CommunityComment | null>(null);
  const [isSending, setSending] = useState(false);
  const isBusy = useRef(false);
  const comments = page.data?.comments;
  const rows = useMemo(() => threadRows(comments ?? []), [comments]);

  const tell = (error: unknown) => {
    toast.show(communityError(error, strings), 'error');
    if (isCommentGone(error)) changes.readAgain();
  };

  /** The new comment; null when it isn't one, and its text has to stay. */
  const send = async (text: string): Promise<CommunityComment | null> => {
    const body = text.trim();
    if (!body || isBusy.current) return null;
    isBusy.current = true;
    setSending(true);
    try {
      const comment = await changes.send({ body, replyTo: answered?.id ?? null });
      answer(null);
      return comment;
    } catch (error) {
      if (isCommentGone(error)) answer(null);
      tell(error);
      return null;
    } finally {
      isBusy.current = false;
      setSending(false);
    }
  };

  const remove = async (comment: CommunityComment) => {
    try {
      await changes.remove(comment);
      answer((now) => (now && withoutComment([now], comment).length ? now : null));
    } catch (error) {
      tell(error);
    }
  };

  return {
    page,
    rows,
    /** The server may know of more than it has sent. */
    count: Math.max(page.data?.post.comment_count ?? 0, rows.length),
    answered,
    answer: useCallback((comment: CommunityComment | null) => answer(comment), []),
    isSending,
    send,
    remove,
  };
}
