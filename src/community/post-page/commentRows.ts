import type { CommunityComment } from '@/api/endpoints/people/community';

export type CommentRow = {
  readonly comment: CommunityComment;
  /** Drawn indented below the first comment of its thread. */
  readonly reply: boolean;
  /** The person who is answered, unless that is the author of the thread's first comment. */
  readonly replyName: string | null;
};

const beginning = (comment: CommunityComment): CommentRow => ({ comment, reply: false, replyName: null });

function answerIn([first]: readonly CommentRow[], comment: CommunityComment): CommentRow {
  const { reply_to } = comment;
  const isToOther = reply_to && reply_to.id !== first?.comment.author?.id;
  return { comment, reply: true, replyName: (isToOther && reply_to.name) || null };
}

/** Comments in two levels. An answer whose first comment was deleted becomes a row of its own. */
export function threadRows(comments: readonly CommunityComment[]): CommentRow[] {
  const threads = new Map(
    comments.filter(({ parent_id }) => !parent_id).map((comment) => [comment.id, [beginning(comment)]]),
  );
  const shown: CommentRow[][] = [];
  for (const comment of comments) {
    const thread = threads.get(comment.parent_id || comment.id);
    if (!thread) shown.push([beginning(comment)]);
    else if (comment.parent_id) thread.push(answerIn(thread, comment));
    else shown.push(thread);
  }
  return shown.flat();
}

/** Deleting a comment also deletes the answers to it. */
export const isDeletedWith =
  ({ id }: CommunityComment) =>
  (one: CommunityComment): boolean =>
    one.id === id || one.parent_id === id;
