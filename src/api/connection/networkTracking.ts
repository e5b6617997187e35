import { focusManager, onlineManager } from '@tanstack/react-query';
import { apiRoot } from '@/api/origins/apiOrigins';
import { network } from '@/platform/network/network';
import { appState } from '@/platform/system/appState';
import { watchConnection } from './connectionStatus';
import { noteReconnect, setDefinitelyOffline } from './reconnects';

let networkConfigured = false;
let focusConfigured = false;

/** Starts everything that asks the network something by itself. Waits for the user's consent where one is needed. */
export function configureNetInfo() {
  if (networkConfigured) return;
  networkConfigured = true;
  network.configure({ statusUrl: `${apiRoot()}/status` });

  let wasReachable = true;
  onlineManager.setEventListener((setOnline) =>
    network.subscribe(({ connected, reachable }) => {
      const isReachable = connected !== false && reachable !== false;
      if (isReachable && !wasReachable) noteReconnect();
      wasReachable = isReachable;
      setDefinitelyOffline(connected === false);
      setOnline(connected !== false);
    }),
  );
  watchConnection();
}

/** Lists that are out of date are read again when the user comes back to the app. */
export function configureQueryFocus() {
  if (focusConfigured) return;
  focusConfigured = true;
  focusManager.setEventListener((setFocused) =>
    appState.subscribe((phase) => setFocused(phase === 'active')),
  );
}
