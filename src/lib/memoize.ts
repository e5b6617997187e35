/** Caches one result per object, so the objects must never change. */
export function memoize<Source extends object, T>(work: (source: Source) => T): (source: Source) => T {
  const known = new WeakMap<Source, { value: T }>();
  return (source) => {
    const entry = known.get(source) ?? { value: work(source) };
    known.set(source, entry);
    return entry.value;
  };
}
