/** Browsers can also go back to pages that were open before a reload. */
export const HAS_BROWSER_HISTORY: boolean = true;

let historyUrl = '';
const noteReturn = () => {
  historyUrl = location.href;
};

let loadedAt: string | undefined;
const placeInHistory = () => window.navigation?.currentEntry?.key;

/** Must be called at the start, when the browser still tells how the page was reached. */
export function followHistoryVisits() {
  const [visit] = performance.getEntriesByType('navigation');
  if (visit instanceof PerformanceNavigationTiming && visit.type === 'back_forward') noteReturn();
  window.addEventListener('popstate', noteReturn, true);
  loadedAt = placeInHistory();
}

/** Whether the current page was reached by the browser's Back or Forward button. */
export const isHistoryVisit = () => location.href === historyUrl;

/**
 * Goes back to a page from before the last reload, which only the browser knows. Returns false if there is
 * none.
 */
export function goBackBeforeReload(): boolean {
  if (!window.navigation?.canGoBack || placeInHistory() !== loadedAt) return false;
  history.back();
  return true;
}
