/*
 * Reads what a browser stores and shows, so that journeys can search it for texts. Stored data is
 * flattened into one string to be searched with `includes`, while the page is watched by an
 * observer that reports back to the test as it changes.
 */
import type { Page } from 'playwright-core';

export const storedInBrowser = (page: Page): Promise<string> =>
  page.evaluate(async () => {
    const answer = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error);
      });
    const found = [JSON.stringify({ ...localStorage }), JSON.stringify({ ...sessionStorage })];
    for (const { name = '' } of await indexedDB.databases()) {
      const database = await answer(indexedDB.open(name));
      for (const table of database.objectStoreNames) {
        const rows = database.transaction(table).objectStore(table);
        // Both requests are made before the first wait, because a transaction closes once it has
        // none pending.
        const [keys, values] = await Promise.all([answer(rows.getAllKeys()), answer(rows.getAll())]);
        const texts = values.map((value) => {
          // `JSON.stringify` turns a Blob into "{}", so Blobs, alone or under `content`, are read
          // as text.
          const content = value instanceof Blob ? value : value?.content;
          return content instanceof Blob ? content.text() : JSON.stringify(value);
        });
        found.push(JSON.stringify(keys), ...(await Promise.all(texts)));
      }
      // A connection left open could block the app from upgrading or deleting this database.
      database.close();
    }
    return found.join('\n');
  });

/** On a slow disk, pages show changes before these are stored. Reading the storage waits for them. */
export async function reloadOnceStored(page: Page) {
  await storedInBrowser(page);
  await page.reload();
}

/** Collects the texts of the list that appear on the page from now on, however briefly. */
export async function watchFor(page: Page, texts: readonly string[]): Promise<readonly string[]> {
  const seen: string[] = [];
  // The name can be exposed only once per page, so a page can be watched only once.
  await page.exposeFunction('noteTrace', (text: string) => seen.push(text));
  const watch = (wanted: readonly string[]) => {
    const look = () => {
      // What is typed is in a field's `value` and doesn't appear in `innerHTML`.
      const fields = [...document.querySelectorAll('input, textarea')].map((field) =>
        Reflect.get(field, 'value'),
      );
      const shown = `${document.title} ${document.body?.innerHTML} ${fields}`;
      for (const text of wanted) if (shown.includes(text)) Reflect.get(window, 'noteTrace')(text);
    };
    // Observes the document, because an init script runs before there is a body.
    new MutationObserver(look).observe(document, {
      childList: true,
      subtree: true,
      attributes: true,
      characterData: true,
    });
  };
  // Covers later loads; the call after it covers the page that is already open.
  await page.addInitScript(watch, texts);
  await page.evaluate(watch, texts);
  // The list goes on filling after the return and may hold a text repeatedly, so compare it at the
  // end.
  return seen;
}
