import { redirectSystemPath } from './systemPaths';

/** Checks the address with which the page was opened like any link from outside. */
function readFollowedAddress() {
  // The app marks its own entries in the browser's history, so an entry without a state was opened from
  // outside.
  if (window.history.state !== null) return;
  const { pathname, search, hash } = window.location;
  const route = redirectSystemPath({ path: pathname + search, initial: true });
  if (route !== pathname + search) window.history.replaceState(window.history.state, '', route + hash);
}

readFollowedAddress();
