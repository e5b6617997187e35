import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import type { LocalDevice } from '@/api/endpoints/devices/computers';
import { queryClient } from '@/cache/queryClient';
import { userErrorMessage } from '@/i18n/errorWording';
import { hasLoadFailed } from '@/lib/queryStatus';
import { compareComputers, groupComputers } from '../computerLists';
import { conversationComputersQuery, LIST_POLL_MS, registeredComputersQuery } from '../computerQueries';
import { saveTicks } from '../run-location/allowedComputers';
import {
  isDraftKey,
  localDeviceSelectionOf,
  selectionKeyNow,
  tickComputers,
  useLocalDeviceSelection,
} from '../run-location/localDeviceSelection';
import { allowedPlaces, CLOUD, currentPlace, isOnline, isTicked } from '../run-location/runLocationRules';
import { togglePlace } from './togglePlace';
import { useReachComputer } from './useReachComputer';

/** Called again for each tick, so that a quick second tick builds on the first. */
function computersNow(chatKey: string, language: string) {
  const { device, unsaved } = localDeviceSelectionOf(chatKey);
  const account = queryClient.getQueryData(registeredComputersQuery.queryKey);
  const own = unsaved ?? queryClient.getQueryData(conversationComputersQuery(chatKey).queryKey);
  const devices = account?.devices ?? [];
  const { mine, servers } = groupComputers(devices.filter(isOnline), language);
  const chosen = device?.device_id ?? '';
  return {
    device,
    chosen,
    now: currentPlace(devices, chosen),
    may: allowedPlaces(own, account),
    isKnown: own !== undefined || isDraftKey(chatKey),
    servers,
    online: [...mine, ...servers],
    offline: devices
      .filter((one) => !isOnline(one))
      .sort((one, other) => compareComputers(one, other, language)),
  };
}

/**
 * Components read the cache directly, so the queries must render them on every change. The lists reload
 * whenever the picker opens: a tick saves the whole choice, and must not allow a computer that another device
 * has just removed.
 */
const SHOWN = { notifyOnChangeProps: 'all', staleTime: 0, refetchInterval: LIST_POLL_MS } as const;

type AllowedComputersInput = {
  chatKey: string;
  isOpen: boolean;
  language: string;
  onChosen?: () => void;
};

export function useAllowedComputers({ chatKey, isOpen, language, onChosen }: AllowedComputersInput) {
  const [note, setNote] = useState<string | null>(null);
  const { reaching, reach, cancel } = useReachComputer(isOpen);
  const list = useQuery({
    ...registeredComputersQuery,
    ...SHOWN,
    enabled: isOpen,
  });
  const isSaved = !isDraftKey(chatKey);
  const own = useQuery({
    ...conversationComputersQuery(chatKey),
    ...SHOWN,
    enabled: isOpen && isSaved,
  });
  useLocalDeviceSelection(chatKey);
  useEffect(() => {
    if (isOpen) setNote(null);
  }, [isOpen]);

  async function choose(place: string) {
    if (!computersNow(chatKey, language).isKnown) {
      await queryClient.fetchQuery(conversationComputersQuery(chatKey));
    }
    const computers = computersNow(chatKey, language);
    const { allowed, cloud, runsOn } = togglePlace(place, computers);
    let computer = runsOn === CLOUD ? null : computers.device;
    if (runsOn !== CLOUD && runsOn !== computers.now) {
      const outcome = await reach(runsOn);
      if (!outcome) return;
      if ('note' in outcome) {
        void list.refetch();
        return setNote(outcome.note);
      }
      computer = { device_id: runsOn, name: outcome.device.name ?? '' };
    }
    const key = selectionKeyNow(chatKey);
    tickComputers(key, { allowed, cloud }, computer);
    onChosen?.();
    if (!isDraftKey(key)) await saveTicks(key);
  }

  function toggle(place: string) {
    if (reaching) {
      if (place === CLOUD) cancel();
      return;
    }
    setNote(null);
    choose(place).catch((failure: unknown) => setNote(userErrorMessage(failure)));
  }

  const { may, now, online, servers, offline } = computersNow(chatKey, language);
  return {
    online,
    isServer: (device: LocalDevice) => servers.includes(device),
    offline,
    reaching,
    note,
    isLoading: list.isLoading || own.isLoading,
    retry: hasLoadFailed(list) && !list.data ? () => void list.refetch() : undefined,
    isTicked: (place: string) => isTicked(place, may, now),
    toggle,
  };
}

export type AllowedComputers = ReturnType<typeof useAllowedComputers>;
