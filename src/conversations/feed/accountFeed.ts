import type { QueryClient } from '@tanstack/react-query';
import { session } from '@/api/session/session';

/** Timers by name: a new one takes the place of the one that runs under its name. */
export type Timers = {
  start(name: string, ms: number, run: () => void): void;
  isRunning(name: string): boolean;
  cancel(name: string): void;
};

/** One signed-in user whose replies are followed. Everything that waits asks `isAlive` before it goes on. */
export type AccountFeed = {
  readonly queries: QueryClient;
  readonly timers: Timers;
  isAlive(): boolean;
  end(): void;
};

export function createAccountFeed(userId: string, queries: QueryClient): AccountFeed {
  const running = new Map<string, ReturnType<typeof setTimeout>>();
  let ended = false;

  // The caches are emptied as soon as the account changes, which is before the screens know of it.
  const isAlive = () => !ended && session.getUserId() === userId;

  function cancel(name: string) {
    clearTimeout(running.get(name));
    running.delete(name);
  }

  return {
    queries,
    timers: {
      start(name, ms, run) {
        cancel(name);
        if (ended) return;
        const timer = setTimeout(() => {
          running.delete(name);
          if (isAlive()) run();
        }, ms);
        running.set(name, timer);
      },
      isRunning: (name) => running.has(name),
      cancel,
    },
    isAlive,
    end() {
      ended = true;
      for (const name of [...running.keys()]) cancel(name);
    },
  };
}

/** What a file remembers of a followed account, made when first asked for and gone with it. */
export function perFeed<State>(make: () => State): (feed: AccountFeed) => State {
  const states = new WeakMap<AccountFeed, State>();
  return (feed) => {
    const known = states.get(feed);
    if (known !== undefined) return known;
    const made = make();
    states.set(feed, made);
    return made;
  };
}
