/** React mixes up rows with the same key, so duplicates get a number. */
export function rowKeys<Row>(rows: readonly Row[], keyOf: (row: Row) => string): readonly string[] {
  const times = new Map<string, number>();
  return rows.map((row) => {
    const key = keyOf(row);
    const before = times.get(key) ?? 0;
    times.set(key, before + 1);
    return before ? `${key} (${before + 1})` : key;
  });
}
