/**
 * Caches results by text; once `maxEntries` are held, the whole cache is emptied before the next
 * new result goes in, which bounds its size.
 */
export function memoizeText<T extends string | number | boolean>(
  compute: (text: string) => T,
  maxEntries = 5000,
): (text: string) => T {
  const cache = new Map<string, T>();
  return (text) => {
    const cached = cache.get(text);
    if (cached !== undefined) return cached;
    const result = compute(text);
    if (cache.size >= maxEntries) cache.clear();
    cache.set(text, result);
    return result;
  };
}
