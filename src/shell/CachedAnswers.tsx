/*
 * Gives the app its query cache and holds back fetching until the saved snapshot is restored. Only
 * then does it begin to keep new snapshots.
 */
import { IsRestoringProvider, QueryClientProvider } from '@tanstack/react-query';
import { type ReactNode, useEffect, useState } from 'react';
import { queryClient } from '@/cache/queryClient';
import { keepSnapshot, restoreSnapshot } from '@/cache/snapshot/keepSnapshot';

export function CachedAnswers({ children }: { children: ReactNode }) {
  const [restoring, setRestoring] = useState(true);

  useEffect(() => {
    let stop: (() => void) | undefined;
    let left = false;
    restoreSnapshot().then(() => {
      // If the component is gone before the restore ends, `stop` is still undefined, so keeping
      // must not start: nothing would end it.
      if (left) return;
      setRestoring(false);
      stop = keepSnapshot();
    });
    return () => {
      left = true;
      stop?.();
    };
  }, []);

  return (
    <QueryClientProvider client={queryClient}>
      <IsRestoringProvider value={restoring}>{children}</IsRestoringProvider>
    </QueryClientProvider>
  );
}
