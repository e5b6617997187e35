/** Runs up to `limit` tasks at the same time. Returns the items whose task failed. */
export async function runEach<Item>(
  items: readonly Item[],
  task: (item: Item) => Promise<unknown>,
  limit = 4,
): Promise<Item[]> {
  const failed: Item[] = [];
  const remaining = items.values();

  async function work() {
    // All workers share one iterator, so each takes the next item.
    for (const item of remaining) {
      try {
        await task(item);
      } catch {
        failed.push(item);
      }
    }
  }

  await Promise.all(Array.from({ length: Math.min(limit, items.length) }, work));
  return failed;
}
