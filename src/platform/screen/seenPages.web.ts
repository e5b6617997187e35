/** A browser has a history. */
export const LEADS_BACK_TO_SEEN_PAGES: boolean = true;

let seenAgain = '';
const noteReturn = () => {
  seenAgain = location.href;
};

/** To be called at the start: later nobody can tell any more how a page was reached. */
export function followReturns() {
  const [visit] = performance.getEntriesByType('navigation');
  if (visit instanceof PerformanceNavigationTiming && visit.type === 'back_forward') noteReturn();
  window.addEventListener('popstate', noteReturn, true);
}

/** Whether the browser's Back or Forward led to the page on screen. */
export const isSeenAgain = () => location.href === seenAgain;
