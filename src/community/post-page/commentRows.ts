import type { CommunityComment } from '@/api/endpoints/people/community';

export type CommentRow = {
  readonly comment: CommunityComment;
  readonly isReply: boolean;
  /** Name of the answered person. Null if that is the author of the thread's first comment. */
  readonly replyName: string | null;
};

const threadStart = (comment: CommunityComment): CommentRow => ({ comment, isReply: false, replyName: null });

function replyRow([first]: readonly CommentRow[], comment: CommunityComment): CommentRow {
  const { reply_to } = comment;
  const isToOther = reply_to && reply_to.id !== first?.comment.author?.id;
  return { comment, isReply: true, replyName: (isToOther && reply_to.name) || null };
}

/** Puts answers below the first comment of their thread. If that comment was deleted, its answers stand alone. */
export function threadRows(comments: readonly CommunityComment[]): CommentRow[] {
  const threads = new Map(
    comments.filter(({ parent_id }) => !parent_id).map((comment) => [comment.id, [threadStart(comment)]]),
  );
  const threadsInOrder: CommentRow[][] = [];
  for (const comment of comments) {
    const thread = threads.get(comment.parent_id || comment.id);
    if (!thread) threadsInOrder.push([threadStart(comment)]);
    else if (comment.parent_id) thread.push(replyRow(thread, comment));
    else threadsInOrder.push(thread);
  }
  return threadsInOrder.flat();
}

/** Deleting a comment also deletes the answers to it. */
export const isDeletedWith = (deleted: CommunityComment, { id, parent_id }: CommunityComment): boolean =>
  id === deleted.id || parent_id === deleted.id;
