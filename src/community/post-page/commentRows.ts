import type { CommunityComment } from '@/api/endpoints/people/community';

export type CommentRow = {
  readonly comment: CommunityComment;
  /** Stands below the comment that began its thread. */
  readonly reply: boolean;
  /** Whom it answers, when that isn't who began the thread. */
  readonly replyName: string | null;
};

const beginning = (comment: CommunityComment): CommentRow => ({ comment, reply: false, replyName: null });

function answerIn([first]: readonly CommentRow[], comment: CommunityComment): CommentRow {
  const { reply_to } = comment;
  const isToOther = reply_to && reply_to.id !== first?.comment.author?.id;
  return { comment, reply: true, replyName: (isToOther && reply_to.name) || null };
}

/** Comments in two levels. An answer whose thread isn't there stands by itself. */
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

/** What goes with a comment: the answers to it, too. */
export const goesWith =
  ({ id }: CommunityComment) =>
  (one: CommunityComment): boolean =>
    one.id === id || one.parent_id === id;
