import { IsRestoringProvider, QueryClientProvider } from '@tanstack/react-query';
import { type ReactNode, useEffect, useState } from 'react';
import { queryClient } from './queryClient';
import { keepSnapshot, restoreSnapshot } from './snapshot/keepSnapshot';

/** Gives the cache to all screens. Nothing is fetched until the answers of the last run are back. */
export function CacheProvider({ children }: { children: ReactNode }) {
  const [restoring, setRestoring] = useState(true);

  useEffect(() => {
    restoreSnapshot().finally(() => setRestoring(false));
  }, []);
  useEffect(() => (restoring ? undefined : keepSnapshot()), [restoring]);

  return (
    <QueryClientProvider client={queryClient}>
      <IsRestoringProvider value={restoring}>{children}</IsRestoringProvider>
    </QueryClientProvider>
  );
}
