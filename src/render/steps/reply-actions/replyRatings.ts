import { useEffect } from 'react';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { createEvent } from '@/lib/event';
import { createStore } from '@/lib/store';

export type Rating = 'up' | 'down';
export type RatedReply = {
  conversationId: string;
  messageId: string;
  /** The rating in the transcript. */
  initialRating?: Rating | null;
};

/** The server has saved a thumbs-up that the user hasn't taken back: a good moment to ask for a store review. */
export const goodReplyRated = createEvent();

type UserRating = {
  rating: Rating | null;
  /** The rating in the transcript when the user pressed. */
  savedRating: Rating | null;
};
/** Ratings given since the app was started. Each holds until the transcript brings another rating. */
const userRatings = createStore<ReadonlyMap<string, UserRating>>(new Map());
/** Replies whose rating is being sent. Further presses wait, and only the last one is sent. */
const sending = new Set<string>();

const keyOf = ({ conversationId, messageId }: RatedReply) =>
  JSON.stringify([session.getUserId(), conversationId, messageId]);

const savedRatingOf = ({ initialRating }: RatedReply) => initialRating ?? null;

function shownRating(all: ReadonlyMap<string, UserRating>, reply: RatedReply): Rating | null {
  const userRating = all.get(keyOf(reply));
  return userRating ? userRating.rating : savedRatingOf(reply);
}

/** Drops the user's rating once the transcript brings another one, unless the rating is still being sent. */
function followTranscript(reply: RatedReply) {
  const key = keyOf(reply);
  const userRating = userRatings.get().get(key);
  const saved = savedRatingOf(reply);
  if (!userRating || userRating.savedRating === saved) return;
  const all = new Map(userRatings.get());
  if (sending.has(key)) all.set(key, { ...userRating, savedRating: saved });
  else all.delete(key);
  userRatings.set(all);
}

export function useReplyRating(reply: RatedReply) {
  const saved = savedRatingOf(reply);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only when the transcript brings another rating
  useEffect(() => followTranscript(reply), [saved]);
  return userRatings.use((all) => shownRating(all, reply));
}

/** The same rating again removes it. Resolves to false when the user must be told about a failure. */
export async function rateReply(reply: RatedReply, pressed: Rating): Promise<boolean> {
  const key = keyOf(reply);
  const ownerId = session.getUserId();
  const before = shownRating(userRatings.get(), reply);
  const show = (rating: Rating | null) =>
    userRatings.set(new Map(userRatings.get()).set(key, { rating, savedRating: savedRatingOf(reply) }));
  show(before === pressed ? null : pressed);
  if (sending.has(key)) return true;

  const latestRating = () => userRatings.get().get(key)?.rating ?? null;
  const send = (rating: Rating | null) =>
    api
      .setMessageFeedback(
        reply.conversationId,
        { message_id: reply.messageId, rating },
        { ownerId: ownerId ?? undefined },
      )
      .then(
        () => true,
        () => false,
      );

  sending.add(key);
  let confirmed = before;
  for (;;) {
    const rating = latestRating();
    const wasSaved = await send(rating);
    if (wasSaved) confirmed = rating;
    if (rating !== latestRating()) continue;

    sending.delete(key);
    if (wasSaved && rating === 'up') goodReplyRated.emit();
    if (!wasSaved) show(confirmed);
    // No error is shown if another user has signed in meanwhile.
    return wasSaved || session.getUserId() !== ownerId;
  }
}
