export type RecentEntries<T> = {
  get(id: string): T | undefined;
  has(id: string): boolean;
  ids(): string[];
  /** Puts the entry at the newest end. What is too much goes, the oldest first. */
  set(id: string, value: T): void;
  /** Drops all but those that the test keeps. */
  keepOnly(isKept: (id: string) => boolean): void;
  clear(): void;
};

/** A map that keeps the entries written last. Protected ones stay, even beyond the limit. */
export function createRecentEntries<T>(
  limit: number,
  isProtected: (id: string) => boolean = () => false,
): RecentEntries<T> {
  const entries = new Map<string, T>();
  return {
    get: (id) => entries.get(id),
    has: (id) => entries.has(id),
    ids: () => [...entries.keys()],
    set(id, value) {
      entries.delete(id);
      entries.set(id, value);
      for (const old of entries.keys()) {
        if (entries.size <= limit) return;
        if (old !== id && !isProtected(old)) entries.delete(old);
      }
    },
    keepOnly(isKept) {
      for (const id of entries.keys()) if (!isKept(id)) entries.delete(id);
    },
    clear: () => entries.clear(),
  };
}
