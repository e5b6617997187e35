import { type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import { balanceQuery } from '@/cache/account/balanceQuery';
import { storageUsageQuery } from '@/cache/account/storageUsageQuery';
import { appState } from '@/platform/system/appState';
import { untilReset } from '@/usage/credits/untilReset';

const POLL_MS = 60_000;

export function useUsageRefresh(ownerId: string, resetsAt: string | null) {
  const client = useQueryClient();

  useFocusEffect(
    useCallback(() => {
      const renew = (queryKey: QueryKey) =>
        void client.invalidateQueries({ queryKey, exact: true }, { cancelRefetch: false });
      const renewBalance = () => {
        if (appState.current() === 'active') renew(balanceQuery(ownerId).queryKey);
      };
      const renewAll = () => {
        renew(balanceQuery(ownerId).queryKey);
        renew(storageUsageQuery(ownerId).queryKey);
      };
      renewAll();
      const poll = setInterval(renewBalance, POLL_MS);
      const wait = untilReset(resetsAt);
      const reset = wait === null ? undefined : setTimeout(renewBalance, wait);
      const unsubscribe = appState.subscribe((phase) => {
        if (phase === 'active') renewAll();
      });
      return () => {
        clearInterval(poll);
        clearTimeout(reset);
        unsubscribe();
      };
    }, [client, ownerId, resetsAt]),
  );
}
