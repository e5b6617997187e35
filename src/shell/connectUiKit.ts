/*
 * Hands the UI layer the functions it needs from the drawer and the API: sidebar state, connection
 * monitoring and picture loading. Picture failures flow out to the API, and connection events flow
 * back as retries.
 */
import { isOwnMediaUrl, mediaImageSource } from '@/api/addresses/mediaAddresses';
import { networkErrorIsNoise, noteRequestFailure } from '@/api/connection/connectionStatus';
import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { reportMediaFailure, subscribeApiRoute } from '@/api/origins/apiOrigins';
import { subscribeAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { drawerStore, pressSidebar } from '@/navigation/drawer/drawerState';
import { sidebarState } from '@/navigation/drawer/useDrawerState';
import { connectPictures, signalImageRetry } from '@/ui/images/pictureAccess';
import { connectSidebar } from '@/ui/layout/sidebar';
import { setConnectionMonitor } from '@/ui/notices/connectionMonitor';

/** Must run before the first render: `ui` can't import the drawer or the API itself. */
export function connectUiKit() {
  connectSidebar({ state: sidebarState, subscribe: drawerStore.subscribe, press: pressSidebar });
  setConnectionMonitor({ noteRequestFailure, networkErrorIsNoise });
  connectPictures({
    sourceOf: mediaImageSource,
    // A failed picture from another host says nothing about the app's own media route, so it isn't
    // reported.
    noteFailure: ({ uri }) => {
      if (isOwnMediaUrl(uri)) reportMediaFailure();
    },
  });
  // Each of these events can make a picture that failed before loadable, so each triggers a retry.
  for (const subscribe of [subscribeNetworkReconnect, subscribeAccessToken, subscribeApiRoute]) {
    subscribe(signalImageRetry);
  }
}
