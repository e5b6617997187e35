import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { api } from '@/api/api';
import type { AccountSecurityInfo } from './securityRecords';

/**
 * The account's contacts and ways to sign in, read anew whenever the screen is come back to, or when `details`
 * change: what a form began may be done after the form was left.
 */
export function useAccountSecurity(ownerId: string, details = '') {
  const [record, setRecord] = useState<AccountSecurityInfo | null>(null);
  const [status, setStatus] = useState<'loading' | 'failed' | 'loaded'>('loading');
  const [round, setRound] = useState(0);

  useFocusEffect(
    // biome-ignore lint/correctness/useExhaustiveDependencies: another round or new details read it again
    useCallback(() => {
      const left = new AbortController();
      const { signal } = left;
      setStatus('loading');
      api.getAccountSecurity({ ownerId, signal }).then(
        (answer) => {
          if (signal.aborted) return;
          setRecord(answer);
          setStatus('loaded');
        },
        () => signal.aborted || setStatus('failed'),
      );
      return () => left.abort();
    }, [ownerId, round, details]),
  );
  return { record, status, reload: () => setRound((last) => last + 1) };
}
