import { redirectSystemPath } from './systemPaths';

/** An address that somebody has followed to the page opens what it would open on a phone, and nothing that acts. */
function readFollowedAddress() {
  const [visit] = performance.getEntriesByType('navigation');
  // Loaded anew, the address is the app's own.
  if (!(visit instanceof PerformanceNavigationTiming) || visit.type !== 'navigate') return;
  const { pathname, search, hash } = window.location;
  const route = redirectSystemPath({ path: pathname + search, initial: true });
  if (route !== pathname + search) window.history.replaceState(window.history.state, '', route + hash);
}

readFollowedAddress();
