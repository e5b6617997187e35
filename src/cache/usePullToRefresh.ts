import { onlineManager } from '@tanstack/react-query';
import { useState } from 'react';

/** The spinner only shows for a pull, not for other loading. */
export function usePullToRefresh(refetch: () => Promise<unknown>) {
  const [refreshing, setRefreshing] = useState(false);
  const onRefresh = () => {
    const refetching = refetch();
    // Offline, the request would wait for the network and the spinner would never stop.
    if (!onlineManager.isOnline()) return;
    setRefreshing(true);
    void refetching.finally(() => setRefreshing(false));
  };
  return { refreshing, onRefresh };
}
