/** Browsers can also go back to pages that were open before a reload. */
export const HAS_BROWSER_HISTORY: boolean = true;

const placeInHistory = () => window.navigation?.currentEntry?.key;
const loadedAt = placeInHistory();

/**
 * Goes back to a page from before the last reload, which only the browser knows. Returns false if there is
 * none.
 */
export function goBackBeforeReload(): boolean {
  if (!window.navigation?.canGoBack || placeInHistory() !== loadedAt) return false;
  history.back();
  return true;
}
