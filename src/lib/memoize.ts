/** Works a value out once for each record. Records never change: one that stays costs it only once. */
export function memoize<Source extends object, T>(work: (source: Source) => T): (source: Source) => T {
  const known = new WeakMap<Source, T>();
  return (source) => {
    const value = known.get(source) ?? work(source);
    known.set(source, value);
    return value;
  };
}
