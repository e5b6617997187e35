/*
 * Keeps the cached balance and storage use fresh while the screen has the focus. Both are
 * refreshed on focus and when the app becomes active again. In between, the balance alone is
 * polled, with one more request at the reset time.
 */
import { type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import { balanceQuery } from '@/cache/account/balanceQuery';
import { storageUsageQuery } from '@/cache/account/storageUsageQuery';
import { appState } from '@/platform/system/appState';
import { msUntilReset } from '@/usage/credits/untilReset';

const POLL_MS = 60_000;

export function useUsageRefresh(ownerId: string, resetsAt: string | null) {
  const client = useQueryClient();

  useFocusEffect(
    useCallback(() => {
      // A request that is already running is left to finish instead of being restarted, since
      // focus, poll and reset can fall close together.
      const refresh = (queryKey: QueryKey) =>
        void client.invalidateQueries({ queryKey, exact: true }, { cancelRefetch: false });
      const refreshBalance = () => {
        // A tick in the background is dropped. The return to the foreground makes up for it.
        if (appState.current() === 'active') refresh(balanceQuery(ownerId).queryKey);
      };
      const refreshAll = () => {
        refresh(balanceQuery(ownerId).queryKey);
        refresh(storageUsageQuery(ownerId).queryKey);
      };
      refreshAll();
      const poll = setInterval(refreshBalance, POLL_MS);
      // A balance with a new reset time runs the whole effect again, which replaces this timer.
      const resetDelay = msUntilReset(resetsAt);
      const resetTimer = resetDelay === null ? undefined : setTimeout(refreshBalance, resetDelay);
      const unsubscribe = appState.subscribe((phase) => {
        if (phase === 'active') refreshAll();
      });
      return () => {
        clearInterval(poll);
        clearTimeout(resetTimer);
        unsubscribe();
      };
    }, [client, ownerId, resetsAt]),
  );
}
