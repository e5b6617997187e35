import { IsRestoringProvider, QueryClientProvider } from '@tanstack/react-query';
import { type ReactNode, useEffect, useState } from 'react';
import { queryClient } from '@/cache/queryClient';
import { keepSnapshot, restoreSnapshot } from '@/cache/snapshot/keepSnapshot';

export function QueryCacheProvider({ children }: { children: ReactNode }) {
  const [restoring, setRestoring] = useState(true);

  useEffect(() => {
    let stop: (() => void) | undefined;
    let isUnmounted = false;
    restoreSnapshot().then(() => {
      if (isUnmounted) return;
      setRestoring(false);
      stop = keepSnapshot();
    });
    return () => {
      isUnmounted = true;
      stop?.();
    };
  }, []);

  return (
    <QueryClientProvider client={queryClient}>
      <IsRestoringProvider value={restoring}>{children}</IsRestoringProvider>
    </QueryClientProvider>
  );
}
