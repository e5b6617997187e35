export type RecentEntries<T> = {
  get(id: string): T | undefined;
  has(id: string): boolean;
  ids(): string[];
  /** Adds an entry as the newest. The oldest ones beyond the limit are removed. */
  set(id: string, value: T): void;
  /** Removes all entries that fail the test. */
  keepOnly(isKept: (id: string) => boolean): void;
  clear(): void;
};

/** A map that keeps the newest entries. Protected ones stay even beyond the limit. */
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
