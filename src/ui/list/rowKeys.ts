/** React mixes up rows with the same key, so duplicates get a number. */
export function rowKeys<Row>(rows: readonly Row[], keyOf: (row: Row) => string): readonly string[] {
  const counts = new Map<string, number>();
  return rows.map((row) => {
    const key = keyOf(row);
    const earlierCount = counts.get(key) ?? 0;
    counts.set(key, earlierCount + 1);
    return earlierCount ? `${key} (${earlierCount + 1})` : key;
  });
}
