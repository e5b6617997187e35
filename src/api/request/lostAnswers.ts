import { session } from '@/api/session/session';
import { isUnanswered, readFailure } from '@/lib/failure';
import { isGone } from './apiError';

/*
 * What to do when a request gets no answer, so that nobody knows whether the server has carried it out:
 * - It may run twice, like a choice or a deletion: `retryOnce`, plus `ignoreGone` for deletions.
 * - The server recognises it by an id of ours: send it again with the same id, as `sendReport` does.
 * - Its effect can be looked up, for instance in a list: `sendOrFind`.
 * - A second try would cost something or create a copy: `createSendOrFind`.
 */

/** A phone may wake up hours after it sent a request: a retry that late could undo a newer choice. */
const RETRY_WINDOW_MS = 10_000;

export async function retryOnce<T>(send: () => Promise<T>): Promise<T> {
  const userId = session.getUserId();
  const sentAt = Date.now();
  try {
    return await send();
  } catch (failure) {
    const isLate = Date.now() - sentAt > RETRY_WINDOW_MS;
    if (readFailure(failure).status !== 0 || isLate || session.getUserId() !== userId) throw failure;
    return send();
  }
}

export function ignoreGone(failure: unknown) {
  if (!isGone(readFailure(failure).status)) throw failure;
}

type Find<Found> = () => Promise<Found | false | null | undefined>;

/** If `send` gets no answer, `find` looks up whether the server has carried out the action. */
export async function sendOrFind<Answer, Found>(
  send: () => Promise<Answer>,
  find: Find<Found>,
): Promise<Answer | Found> {
  const userId = session.getUserId();
  try {
    return await send();
  } catch (failure) {
    const maySearch = isUnanswered(failure) && session.getUserId() === userId;
    const found = maySearch && (await find().catch(() => null));
    if (!found) throw failure;
    return found;
  }
}

type HasId = { readonly id: string };

/** For `find`: the items that weren't in the list before the request. Empty if the old list isn't known. */
export const addedItems = <Item extends HasId>(
  before: readonly HasId[] | null | undefined,
  now: readonly Item[] | null | undefined,
): readonly Item[] => (before ? (now ?? []).filter(({ id }) => !before.some((old) => old.id === id)) : []);

/**
 * Like `sendOrFind`, but if `find` fails as well, the next try of the same `action` starts with the first `find`,
 * which knows the list from before the first request. `action` is a name such as "copy ID".
 */
export function createSendOrFind<Found>() {
  const unansweredFinds = new Map<string, Find<Found>>();
  return async <Answer>(
    action: string,
    send: () => Promise<Answer>,
    find: Find<Found>,
  ): Promise<Answer | Found> => {
    const key = `${session.getUserId()} ${action}`;
    const earlierFind = unansweredFinds.get(key);
    const found = await earlierFind?.();
    try {
      const answer = found || (await sendOrFind(send, earlierFind ?? find));
      unansweredFinds.delete(key);
      return answer;
    } catch (failure) {
      if (isUnanswered(failure)) unansweredFinds.set(key, earlierFind ?? find);
      else unansweredFinds.delete(key);
      throw failure;
    }
  };
}
