import { redirectSystemPath } from './systemPaths';

/** An address that somebody has followed to the page opens what it would open on a phone, and nothing that acts. */
function readFollowedAddress() {
  // Where the app has been, it left its mark. Somebody else's link has none, also when Back leads to it.
  if (window.history.state !== null) return;
  const { pathname, search, hash } = window.location;
  const route = redirectSystemPath({ path: pathname + search, initial: true });
  if (route !== pathname + search) window.history.replaceState(window.history.state, '', route + hash);
}

readFollowedAddress();
