import type { QueryClient } from '@tanstack/react-query';
import { session } from '@/api/session/session';
import { memoize } from '@/lib/memoize';
import { createTimers } from '@/lib/timers';

/** The events of one signed-in user. Asynchronous work checks `isAlive` before it continues. */
export type AccountFeed = {
  readonly queries: QueryClient;
  readonly timers: ReturnType<typeof createTimers<string>>;
  isAlive(): boolean;
  end(): void;
};

export function createAccountFeed(userId: string, queries: QueryClient): AccountFeed {
  const timers = createTimers<string>();
  let ended = false;

  // Also checks the session, because caches are emptied before any screen knows that the account has changed.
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

/** Creates a state for each feed when it is first used. */
export const perFeed = <State>(make: () => State): ((feed: AccountFeed) => State) => memoize(() => make());
