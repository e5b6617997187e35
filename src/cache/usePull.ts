import { onlineManager } from '@tanstack/react-query';
import { useState } from 'react';

/** For a list that is pulled down: its spinner shows for nothing else that is read. */
export function usePull(readAgain: () => Promise<unknown>) {
  const [refreshing, setRefreshing] = useState(false);
  const onRefresh = () => {
    const reading = readAgain();
    // Without a network it waits for one, however long that takes.
    if (!onlineManager.isOnline()) return;
    setRefreshing(true);
    void reading.finally(() => setRefreshing(false));
  };
  return { refreshing, onRefresh };
}
