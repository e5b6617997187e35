/** Reads "alpha α beta β" into a map from names to characters. */
export function parseNamedSigns(list: string): ReadonlyMap<string, string> {
  const words = list.trim().split(/\s+/);
  const signs = new Map<string, string>();
  for (let i = 0; i + 1 < words.length; i += 2) signs.set(words[i] ?? '', words[i + 1] ?? '');
  return signs;
}
