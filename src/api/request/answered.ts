import { session } from '@/api/session/session';
import { isUnanswered, readFailure } from '@/lib/failure';
import { isGone } from './apiError';

/*
 * When an answer is lost, nobody knows whether the call has arrived. Whoever believes that it failed does it again.
 * - May it be made twice, as a choice or a deletion? `answered`, where the call is declared; deletions with `unlessGone`.
 * - Does the server know a call again by an id of ours? Send it with the same one, as `sendReport` does.
 * - Else, can it be seen whether it was done? `arrived`.
 * - Would another try cost something, or leave two of a thing? `createArrivals`.
 */

/** Later, it may undo what was chosen since, here or on another device: a phone may wake up hours after it has sent. */
const SOON_MS = 10_000;

/** Sends a call once more when no answer came. */
export async function answered<T>(send: () => Promise<T>): Promise<T> {
  const userId = session.getUserId();
  const sentAt = Date.now();
  try {
    return await send();
  } catch (failure) {
    const isLate = Date.now() - sentAt > SOON_MS;
    if (readFailure(failure).status !== 0 || isLate || session.getUserId() !== userId) throw failure;
    return send();
  }
}

/** For the failure of a deletion: what is gone already needs none. */
export function unlessGone(failure: unknown) {
  if (!isGone(readFailure(failure).status)) throw failure;
}

type Find<Found> = () => Promise<Found | false | null | undefined>;

/** When no answer came, `find` gives what the call has done, or nothing. */
export async function arrived<Answer, Found>(
  send: () => Promise<Answer>,
  find: Find<Found>,
): Promise<Answer | Found> {
  const userId = session.getUserId();
  try {
    return await send();
  } catch (failure) {
    const mayAsk = isUnanswered(failure) && session.getUserId() === userId;
    const found = mayAsk && (await find().catch(() => null));
    if (!found) throw failure;
    return found;
  }
}

type Listed = { readonly id: string };

/** For a `find`: what has come into a list. Nothing when nobody knows what was there before. */
export const addedTo = <Item extends Listed>(
  before: readonly Listed[] | null | undefined,
  now: readonly Item[] | null | undefined,
): readonly Item[] => (before ? (now ?? []).filter(({ id }) => !before.some((one) => one.id === id)) : []);

/**
 * `arrived` that also looks before the next try, when nobody could be asked after the last. `what` tells one thing from
 * another, and the first `find` of each goes on: it knows what was there before.
 */
export function createArrivals<Found>() {
  const inDoubt = new Map<string, Find<Found>>();
  return async <Answer>(
    what: string,
    send: () => Promise<Answer>,
    find: Find<Found>,
  ): Promise<Answer | Found> => {
    const key = `${session.getUserId()} ${what}`;
    const first = inDoubt.get(key);
    const found = await first?.();
    try {
      const answer = found || (await arrived(send, first ?? find));
      inDoubt.delete(key);
      return answer;
    } catch (failure) {
      if (isUnanswered(failure)) inDoubt.set(key, first ?? find);
      else inDoubt.delete(key);
      throw failure;
    }
  };
}
