import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { createEvent } from '@/lib/event';
import { createStore } from '@/lib/store';

export type Rating = 'up' | 'down';
export type RatedReply = { conversationId: string; messageId: string; initialRating?: Rating | null };

/** The server has taken a good rating that still holds: a moment at which the user may like to say so elsewhere. */
export const goodReplyRated = createEvent();

/** Ratings given in this run. They hold against what a transcript read later still says. */
const given = createStore<ReadonlyMap<string, Rating | null>>(new Map());
/** One rating of a reply is under way at a time, and only the newest waits: the last press has the last word. */
const sending = new Set<string>();

const keyOf = ({ conversationId, messageId }: RatedReply) =>
  JSON.stringify([session.getUserId(), conversationId, messageId]);

const shownOf = (all: ReadonlyMap<string, Rating | null>, reply: RatedReply): Rating | null => {
  const rating = all.get(keyOf(reply));
  return rating === undefined ? (reply.initialRating ?? null) : rating;
};

const show = (key: string, rating: Rating | null) => given.set(new Map(given.get()).set(key, rating));

export const useReplyRating = (reply: RatedReply) => given.use((all) => shownOf(all, reply));

/** Rates a reply; the same rating again takes it back. False when the user has to hear that it failed. */
export async function rateReply(reply: RatedReply, pressed: Rating): Promise<boolean> {
  const key = keyOf(reply);
  const ownerId = session.getUserId();
  const before = shownOf(given.get(), reply);
  show(key, before === pressed ? null : pressed);
  if (sending.has(key)) return true;

  const newest = () => given.get().get(key) ?? null;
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
    if (!taken) show(key, confirmed);
    // Whoever has signed in meanwhile has rated nothing.
    return taken || session.getUserId() !== ownerId;
  }
}
