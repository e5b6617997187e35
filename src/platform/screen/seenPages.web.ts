/** Browsers can also go back to pages that were open before a reload. */
export const LEADS_BACK_TO_SEEN_PAGES: boolean = true;

let seenAgain = '';
const noteReturn = () => {
  seenAgain = location.href;
};

let loadedAt: string | undefined;
const placeInHistory = () => window.navigation?.currentEntry?.key;

/** Must be called at the start, when the browser still tells how the page was reached. */
export function followReturns() {
  const [visit] = performance.getEntriesByType('navigation');
  if (visit instanceof PerformanceNavigationTiming && visit.type === 'back_forward') noteReturn();
  window.addEventListener('popstate', noteReturn, true);
  loadedAt = placeInHistory();
}

/** Whether the current page was reached by the browser's Back or Forward button. */
export const isSeenAgain = () => location.href === seenAgain;

/**
 * Goes back to a page from before the last reload, which only the browser knows. Returns false if there is
 * none.
 */
export function returnToSeenPage(): boolean {
  if (!window.navigation?.canGoBack || placeInHistory() !== loadedAt) return false;
  history.back();
  return true;
}
