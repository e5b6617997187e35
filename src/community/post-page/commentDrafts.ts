import type { CommunityComment } from '@/api/endpoints/people/community';
import { keepText, keptText } from '@/composer/drafts/useKeptText';
import { parseJson } from '@/lib/parseJson';
import { list, text } from '@/lib/readers';

/** The name under which the device keeps the unsent comment on a post. */
export const commentDraft = (postId: string) => `comment:${postId}`;

const replyToDraft = (postId: string) => `answered:${postId}`;
const inFlightDraft = (postId: string) => `sent-comment:${postId}`;

export const keptReplyToId = (postId: string) => keptText(replyToDraft(postId));

/**
 * Keeps the comment to which the user replies, but only together with a text: alone, it would count as an unsent
 * draft when the user signs out.
 */
export function keepReplyTo(postId: string, replyTo: CommunityComment | null) {
  const hasText = Boolean(keptText(commentDraft(postId)));
  // Who empties the field doesn't want to send the interrupted comment again.
  if (!hasText) forgetCommentInFlight(postId);
  const id = (hasText && replyTo?.id) || null;
  if (id !== keptReplyToId(postId)) keepText(replyToDraft(postId), id);
}

/**
 * A comment that was being sent when its page closed or the app ended. `earlierCopies` are the user's comments
 * with the same text that the post already had.
 */
export function readCommentInFlight(postId: string) {
  const [content, ...ids] = list(text)(parseJson(keptText(inFlightDraft(postId)) ?? '')) ?? [];
  return { content, earlierCopies: ids.map((id) => ({ id })) };
}

export const saveCommentInFlight = (
  postId: string,
  content: string,
  earlierCopies: readonly CommunityComment[],
) => keepText(inFlightDraft(postId), JSON.stringify([content, ...earlierCopies.map(({ id }) => id)]));

export function forgetCommentInFlight(postId: string) {
  if (keptText(inFlightDraft(postId))) keepText(inFlightDraft(postId), null);
}
