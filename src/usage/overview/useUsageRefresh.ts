import { type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import { balanceQuery } from '@/cache/account/balanceQuery';
import { storageUsageQuery } from '@/cache/account/storageUsageQuery';
import { parseTs } from '@/lib/timestamps';
import { appState } from '@/platform/system/appState';

const POLL_MS = 60_000;
/** The server needs a moment for the new period. */
const AFTER_RESET_MS = 1000;
/** Timers can't wait longer. */
const LONGEST_WAIT_MS = 2_147_480_000;

/** Keeps what a page shows of an account's usage true while the page is in front. */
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
      const left = (parseTs(resetsAt)?.getTime() ?? 0) - Date.now();
      const reset =
        left > 0 && left < LONGEST_WAIT_MS ? setTimeout(renewBalance, left + AFTER_RESET_MS) : undefined;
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
