/*
 * Returns a page with the added chats in front, or the same page object if there are none.
 */
import type { ThreadItem, ThreadsPage } from './threadRecords';

/** The account's main chat stays on top. */
export function withNewThreads(page: ThreadsPage, added: readonly ThreadItem[]): ThreadsPage {
  if (!added.length) return page;
  // A first row of another kind than 'chat' keeps its place; an empty page gives 0.
  const index = page.threads[0] && page.threads[0].kind !== 'chat' ? 1 : 0;
  return { ...page, threads: [...page.threads.slice(0, index), ...added, ...page.threads.slice(index)] };
}
