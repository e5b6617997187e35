import { useEffect } from 'react';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { createEvent } from '@/lib/event';
import { createStore } from '@/lib/store';

export type Rating = 'up' | 'down';
export type RatedReply = { conversationId: string; messageId: string; initialRating?: Rating | null };

/** The server has saved a thumbs-up that the user hasn't taken back: a good moment to ask for a store review. */
export const goodReplyRated = createEvent();

type Given = {
  rating: Rating | null;
  /** The rating in the transcript when the user pressed. */
  before: Rating | null;
};
/** Ratings given since the app was started. Each holds until the transcript brings another rating. */
const given = createStore<ReadonlyMap<string, Given>>(new Map());
/** Replies whose rating is being sent. Further presses wait, and only the last one is sent. */
const sending = new Set<string>();

const keyOf = ({ conversationId, messageId }: RatedReply) =>
  JSON.stringify([session.getUserId(), conversationId, messageId]);

const savedOf = ({ initialRating }: RatedReply) => initialRating ?? null;

const shownOf = (all: ReadonlyMap<string, Given>, reply: RatedReply): Rating | null =>
  (all.get(keyOf(reply)) ?? { rating: savedOf(reply) }).rating;

/** Drops the user's rating once the transcript brings another one, unless the rating is still being sent. */
function followTranscript(reply: RatedReply) {
  const key = keyOf(reply);
  const own = given.get().get(key);
  const saved = savedOf(reply);
  if (!own || own.before === saved) return;
  const all = new Map(given.get());
  if (sending.has(key)) all.set(key, { ...own, before: saved });
  else all.delete(key);
  given.set(all);
}

export function useReplyRating(reply: RatedReply) {
  const saved = savedOf(reply);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only what the transcript says is news
  useEffect(() => followTranscript(reply), [saved]);
  return given.use((all) => shownOf(all, reply));
}

/** The same rating again removes it. Resolves to false when the user must be told about a failure. */
export async function rateReply(reply: RatedReply, pressed: Rating): Promise<boolean> {
  const key = keyOf(reply);
  const ownerId = session.getUserId();
  const before = shownOf(given.get(), reply);
  const show = (rating: Rating | null) =>
    given.set(new Map(given.get()).set(key, { rating, before: savedOf(reply) }));
  show(before === pressed ? null : pressed);
  if (sending.has(key)) return true;

  const newest = () => given.get().get(key)?.rating ?? null;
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
    const rating = newest();
    const taken = await send(rating);
    if (taken) confirmed = rating;
    if (rating !== newest()) continue;

    sending.delete(key);
    if (taken && rating === 'up') goodReplyRated.emit();
    if (!taken) show(confirmed);
    // No error is shown if another user has signed in meanwhile.
    return taken || session.getUserId() !== ownerId;
  }
}
