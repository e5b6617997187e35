import { redirectSystemPath } from './systemPaths';

/** Applies the rules for links from outside to the address with which the page was opened. */
function readFollowedAddress() {
  // The app marks its own entries in the browser's history. An entry without a mark comes from outside, also
  // when Back leads to it.
  if (window.history.state !== null) return;
  const { pathname, search, hash } = window.location;
  const route = redirectSystemPath({ path: pathname + search, initial: true });
  if (route !== pathname + search) window.history.replaceState(window.history.state, '', route + hash);
}

readFollowedAddress();
