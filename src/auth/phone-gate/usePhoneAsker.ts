/*
 * Links requests that need a phone number to the form. The installed asker checks what the account
 * owes and parks a request until `answer` settles all waiting ones with the same result.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { installPhoneAsker } from '@/api/request/gates/gateRequesters';
import { queryClient } from '@/cache/queryClient';
import { owes } from './gateRules';
import { cachedPhoneGate, phoneGateQuery } from './phoneGateState';

type Waiter = (mayGoOn: boolean) => void;

/** Lets actions that need a phone number wait until the user has entered one or closed the form. */
export function usePhoneAsker(ownerId: string) {
  const waiters = useRef<Waiter[]>([]);
  const [asking, setAsking] = useState(false);

  const answer = useCallback((mayGoOn: boolean) => {
    const waiting = waiters.current;
    waiters.current = [];
    setAsking(false);
    for (const complete of waiting) complete(mayGoOn);
  }, []);

  useEffect(() => {
    let isUnmounted = false;
    const uninstall = installPhoneAsker({
      owed: () => owes(cachedPhoneGate(ownerId)),
      async request(force) {
        let state = cachedPhoneGate(ownerId);
        // A cached state that owes nothing is used as it is, unless `force` is set. If fetching
        // fails, the cached state decides; without one, nothing is owed and the action goes on.
        if (force || !state || owes(state)) {
          const fresh = queryClient.fetchQuery({ ...phoneGateQuery(ownerId), staleTime: 0, retry: false });
          state = await fresh.catch(() => state);
        }
        // The fetch can outlast the component, and a waiter added after the cleanup would get no
        // answer.
        if (isUnmounted) return false;
        if (!owes(state)) return true;
        return new Promise<boolean>((complete) => {
          waiters.current.push(complete);
          setAsking(true);
        });
      },
    });
    return () => {
      isUnmounted = true;
      uninstall();
      answer(false);
    };
  }, [ownerId, answer]);

  return { asking, answer };
}
