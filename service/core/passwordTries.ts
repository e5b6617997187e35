/**
 * Counts wrong passwords for each key in memory, and locks a key for `lockedMs` at the fifth.
 */
const MOST_TRIES = 5;

type Tries = { count: number; lockedUntil: number };

export function createPasswordTries<Key>(lockedMs: number) {
  const known = new Map<Key, Tries>();
  /** Seconds to wait; 0 when another try is allowed. */
  const waitOf = (key: Key) =>
    Math.max(0, Math.ceil(((known.get(key)?.lockedUntil ?? 0) - Date.now()) / 1000));
  return {
    waitOf,
    forget: (key: Key) => void known.delete(key),
    /** Returns the wait in seconds. */
    noteWrong(key: Key): number {
      const count = (known.get(key)?.count ?? 0) + 1;
      const isLocked = count >= MOST_TRIES;
      // The count restarts at 0, so five more tries follow a lock. Ask `waitOf` before each try:
      // noting a wrong one replaces the entry, lock included.
      known.set(key, isLocked ? { count: 0, lockedUntil: Date.now() + lockedMs } : { count, lockedUntil: 0 });
      return waitOf(key);
    },
  };
}
