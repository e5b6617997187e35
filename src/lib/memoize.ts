/** Caches one result per object, so the objects must never change. */
export function memoize<Source extends object, T>(compute: (source: Source) => T): (source: Source) => T {
  const cache = new WeakMap<Source, { value: T }>();
  return (source) => {
    const entry = cache.get(source) ?? { value: compute(source) };
    cache.set(source, entry);
    return entry.value;
  };
}
