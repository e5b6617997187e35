/** A browser has a history. */
export const LEADS_BACK_TO_SEEN_PAGES: boolean = true;

let seenAgain = '';
const noteReturn = () => {
  seenAgain = location.href;
};

let loadedAt: string | undefined;
const placeInHistory = () => window.navigation?.currentEntry?.key;

/** To be called at the start: later nobody can tell any more how a page was reached. */
export function followReturns() {
  const [visit] = performance.getEntriesByType('navigation');
  if (visit instanceof PerformanceNavigationTiming && visit.type === 'back_forward') noteReturn();
  window.addEventListener('popstate', noteReturn, true);
  loadedAt = placeInHistory();
}

/** Whether the browser's Back or Forward led to the page on screen. */
export const isSeenAgain = () => location.href === seenAgain;

/** What was open before the page was loaded anew is known to the browser alone. False when there is no such page. */
export function returnToSeenPage(): boolean {
  if (!window.navigation?.canGoBack || placeInHistory() !== loadedAt) return false;
  history.back();
  return true;
}
