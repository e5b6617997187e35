export const HAS_BROWSER_HISTORY: boolean = true;

const historyEntry = () => window.navigation?.currentEntry?.key;
const entryAtLoad = historyEntry();

/**
 * Goes back to a page from before the last reload, which the router doesn't know. Returns false if there is no
 * such page, or if the router itself can go back.
 */
export function goBackBeforeReload(): boolean {
  if (!window.navigation?.canGoBack || historyEntry() !== entryAtLoad) return false;
  history.back();
  return true;
}
