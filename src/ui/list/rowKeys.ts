/** A key for each row. Rows that ask for the same one would be taken for each other: the later ones get others. */
export function rowKeys<Row>(rows: readonly Row[], keyOf: (row: Row) => string): readonly string[] {
  const times = new Map<string, number>();
  return rows.map((row) => {
    const key = keyOf(row);
    const before = times.get(key) ?? 0;
    times.set(key, before + 1);
    return before ? `${key} (${before + 1})` : key;
  });
}
