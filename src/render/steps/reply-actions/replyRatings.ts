import { useEffect } from 'react';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { createEvent } from '@/lib/event';
import { createStore } from '@/lib/store';

export type Rating = 'up' | 'down';
export type RatedReply = { conversationId: string; messageId: string; initialRating?: Rating | null };

/** The server has taken a good rating that still holds: a moment at which the user may like to say so elsewhere. */
export const goodReplyRated = createEvent();

type Given = {
  rating: Rating | null;
  /** What the transcript said at that time. */
  before: Rating | null;
};
/** Ratings given in this run. They hold until a transcript says something new: it has them, or those of another device. */
const given = createStore<ReadonlyMap<string, Given>>(new Map());
/** One rating of a reply is under way at a time, and only the newest waits: the last press has the last word. */
const sending = new Set<string>();

const keyOf = ({ conversationId, messageId }: RatedReply) =>
  JSON.stringify([session.getUserId(), conversationId, messageId]);

const savedOf = ({ initialRating }: RatedReply) => initialRating ?? null;

const shownOf = (all: ReadonlyMap<string, Given>, reply: RatedReply): Rating | null =>
  (all.get(keyOf(reply)) ?? { rating: savedOf(reply) }).rating;

/** A rating that is still on its way is newer than any transcript. */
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

/** Rates a reply; the same rating again takes it back. False when the user has to hear that it failed. */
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
    // Whoever has signed in meanwhile has rated nothing.
    return taken || session.getUserId() !== ownerId;
  }
}
