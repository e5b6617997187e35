export const HAS_BROWSER_HISTORY: boolean = true;

const placeInHistory = () => window.navigation?.currentEntry?.key;
const loadedAt = placeInHistory();

/** The router doesn't know pages from before the last reload. Returns false if there is no such page. */
export function goBackBeforeReload(): boolean {
  if (!window.navigation?.canGoBack || placeInHistory() !== loadedAt) return false;
  history.back();
  return true;
}
