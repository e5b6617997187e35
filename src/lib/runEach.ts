export async function runEach<Item>(
  items: readonly Item[],
  task: (item: Item) => Promise<unknown>,
  limit = 4,
): Promise<Item[]> {
  const failed: Item[] = [];
  const waiting = items.values();

  async function work() {
    // All workers share one iterator, so each takes the next item.
    for (const item of waiting) {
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
