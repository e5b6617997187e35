import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { api } from '@/api/api';
import { isTemporaryFailure } from '@/api/request/apiError';
import { waitForRetry } from '@/cache/queryRetries';
import type { AccountSecurityInfo } from './securityRecords';

/**
 * Refetches when `shownDetails` changes, because a change of phone or e-mail can complete after its form was
 * closed.
 */
export function useAccountSecurity(ownerId: string, shownDetails = '') {
  const [record, setRecord] = useState<AccountSecurityInfo | null>(null);
  const [status, setStatus] = useState<'loading' | 'failed' | 'loaded'>('loading');
  const [reloads, setReloads] = useState(0);

  useFocusEffect(
    // biome-ignore lint/correctness/useExhaustiveDependencies: `reloads` and `shownDetails` trigger a refetch
    useCallback(() => {
      const abortController = new AbortController();
      const { signal } = abortController;
      const read = async (failures = 0): Promise<void> => {
        try {
          const answer = await api.getAccountSecurity({ ownerId, signal });
          if (signal.aborted) return;
          setRecord(answer);
          setStatus('loaded');
        } catch (error) {
          if (signal.aborted) return;
          // The first temporary failure is retried without showing an error.
          if (failures || !isTemporaryFailure(error)) setStatus('failed');
          if (!isTemporaryFailure(error)) return;
          await waitForRetry(failures + 1);
          if (!signal.aborted) await read(failures + 1);
        }
      };
      setStatus('loading');
      void read();
      return () => abortController.abort();
    }, [ownerId, reloads, shownDetails]),
  );
  return { record, status, reload: () => setReloads((last) => last + 1) };
}
