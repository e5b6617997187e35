/**
 * Keeps values by id in a Map whose insertion order serves as their age. Writing an entry makes it
 * the newest, but reading it doesn't.
 */
type RecentEntries<T> = {
  get(id: string): T | undefined;
  has(id: string): boolean;
  ids(): string[];
  set(id: string, value: T): void;
  keepOnly(isKept: (id: string) => boolean): void;
  clear(): void;
};

/** A map that drops its oldest entries above `limit`, except for protected ones. */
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
      // A Map keeps the place of an existing key, so it is deleted first to move it to the end.
      entries.delete(id);
      entries.set(id, value);
      for (const old of entries.keys()) {
        if (entries.size <= limit) return;
        // If the other entries are all protected, the size stays above the limit.
        if (old !== id && !isProtected(old)) entries.delete(old);
      }
    },
    keepOnly(isKept) {
      for (const id of entries.keys()) if (!isKept(id)) entries.delete(id);
    },
    clear: () => entries.clear(),
  };
}
