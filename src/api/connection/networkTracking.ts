/*
 * Passes the device's network state and the app's phase on to react-query and to the reconnect
 * notices. Both functions do their work once; later calls return at once.
 */
import { focusManager, onlineManager } from '@tanstack/react-query';
import { apiRoot } from '@/api/origins/apiOrigins';
import { network } from '@/platform/network/network';
import { appState } from '@/platform/system/appState';
import { watchConnection } from './connectionStatus';
import { noteReconnect, setDefinitelyOffline } from './reconnects';

let networkConfigured = false;
let focusConfigured = false;

/**
 * Starts watching the network, which sends requests: where consent is required, call this only after the
 * user's consent.
 */
export function configureNetInfo() {
  if (networkConfigured) return;
  networkConfigured = true;
  network.configure({ statusUrl: `${apiRoot()}/status` });

  let wasReachable = true;
  onlineManager.setEventListener((setOnline) =>
    network.subscribe(({ connected, reachable }) => {
      // Only an explicit `false` counts as unreachable, so an unknown state doesn't. Regaining
      // reachability triggers the reconnect notice, whereas react-query's online state below
      // follows `connected` alone.
      const isReachable = connected !== false && reachable !== false;
      if (isReachable && !wasReachable) noteReconnect();
      wasReachable = isReachable;
      setDefinitelyOffline(connected === false);
      setOnline(connected !== false);
    }),
  );
  watchConnection();
}

export function configureQueryFocus() {
  if (focusConfigured) return;
  focusConfigured = true;
  // Any phase other than `active` counts as unfocused.
  focusManager.setEventListener((setFocused) =>
    appState.subscribe((phase) => setFocused(phase === 'active')),
  );
}
