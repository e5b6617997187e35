import type { QueryClient } from '@tanstack/react-query';
import { session } from '@/api/session/session';
import { memoize } from '@/lib/memoize';
import { createTimers } from '@/lib/timers';

/** One signed-in user whose replies are followed. Everything that waits asks `isAlive` before it goes on. */
export type AccountFeed = {
  readonly queries: QueryClient;
  /** None of them runs for a user who is no longer signed in. */
  readonly timers: ReturnType<typeof createTimers<string>>;
  isAlive(): boolean;
  end(): void;
};

export function createAccountFeed(userId: string, queries: QueryClient): AccountFeed {
  const timers = createTimers<string>();
  let ended = false;

  // The caches are emptied as soon as the account changes, which is before the screens know of it.
  const isAlive = () => !ended && session.getUserId() === userId;

  return {
    queries,
    timers: {
      ...timers,
      after(name, ms, step) {
        if (!ended) timers.after(name, ms, () => isAlive() && step());
      },
    },
    isAlive,
    end() {
      ended = true;
      timers.stopAll();
    },
  };
}

/** What a file remembers of a followed account, made when first asked for and gone with it. */
export const perFeed = <State>(make: () => State): ((feed: AccountFeed) => State) => memoize(() => make());
