/*
 * Holds the state behind the picker in which computers are ticked for a chat. Two queries keep the
 * lists fresh while the picker is open, but the values are read straight from the cache and the
 * local selection. A tick is worked out by `togglePlace`, may first need a connection to the
 * computer, and is then applied locally and saved. Failures end up in `note`.
 */
import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import type { LocalDevice } from '@/api/endpoints/devices/computers';
import { queryClient } from '@/cache/queryClient';
import { userErrorMessage } from '@/i18n/errorWording';
import { hasLoadFailed } from '@/lib/queryStatus';
import { compareComputers, groupComputers } from '../computerLists';
import { conversationComputersQuery, LIST_POLL_MS, registeredComputersQuery } from '../computerQueries';
import { saveTickedComputers } from '../run-location/allowedComputers';
import {
  currentSelectionKey,
  isDraftKey,
  localDeviceSelectionOf,
  tickComputers,
  useLocalDeviceSelection,
} from '../run-location/localDeviceSelection';
import { allowedPlaces, CLOUD, currentPlace, isOnline, isTicked } from '../run-location/runLocationRules';
import { togglePlace } from './togglePlace';
import { useConnectComputer } from './useConnectComputer';

/** Reads the caches directly, so that a quick second tick builds on the first. */
function readChatComputers(chatKey: string, language: string) {
  const { device, unsaved } = localDeviceSelectionOf(chatKey);
  const account = queryClient.getQueryData(registeredComputersQuery.queryKey);
  // A choice that isn't saved yet wins over the cached one; otherwise a tick would build on
  // outdated data.
  const ofChat = unsaved ?? queryClient.getQueryData(conversationComputersQuery(chatKey).queryKey);
  const devices = account?.devices ?? [];
  const { mine, servers } = groupComputers(devices.filter(isOnline), language);
  const chosenId = device?.device_id ?? '';
  return {
    device,
    chosenId,
    runPlace: currentPlace(devices, chosenId),
    allowed: allowedPlaces(ofChat, account),
    isLoaded: ofChat !== undefined || isDraftKey(chatKey),
    servers,
    online: [...mine, ...servers],
    offline: devices
      .filter((computer) => !isOnline(computer))
      .sort((one, other) => compareComputers(one, other, language)),
  };
}

/**
 * `notifyOnChangeProps`: `readChatComputers` bypasses the queries, so each of their changes must render. The
 * lists reload whenever the picker opens: a tick saves the whole choice, and must not allow a computer that
 * another device has just removed.
 */
const QUERY_OPTIONS = { notifyOnChangeProps: 'all', staleTime: 0, refetchInterval: LIST_POLL_MS } as const;

type AllowedComputersInput = {
  chatKey: string;
  isOpen: boolean;
  language: string;
  onChosen?: () => void;
};

export function useAllowedComputers({ chatKey, isOpen, language, onChosen }: AllowedComputersInput) {
  const [note, setNote] = useState<string | null>(null);
  const { connectingId, connect, cancel } = useConnectComputer(isOpen);
  const accountQuery = useQuery({
    ...registeredComputersQuery,
    ...QUERY_OPTIONS,
    enabled: isOpen,
  });
  // A draft has no query of its own, which is why `isLoaded` counts it as loaded.
  const chatQuery = useQuery({
    ...conversationComputersQuery(chatKey),
    ...QUERY_OPTIONS,
    enabled: isOpen && !isDraftKey(chatKey),
  });
  // Renders whenever the user's choice changes.
  useLocalDeviceSelection(chatKey);
  // Drops the message of the previous visit when the picker opens.
  useEffect(() => {
    if (isOpen) setNote(null);
  }, [isOpen]);

  // The order matters: load, compute, connect, apply, save. Nothing is changed before the
  // connection succeeds, so a failed or cancelled attempt leaves the ticks as they were.
  async function toggleAndSave(place: string) {
    if (!readChatComputers(chatKey, language).isLoaded) {
      await queryClient.fetchQuery(conversationComputersQuery(chatKey));
    }
    // Read again, because the wait above may have brought new data.
    const computers = readChatComputers(chatKey, language);
    const { allowed, cloud, runsOn } = togglePlace(place, computers);
    let computer = runsOn === CLOUD ? null : computers.device;
    // Connects only if the chat moves to another computer. Ticking a second computer while the
    // chat stays on the cloud computer needs no connection.
    if (runsOn !== CLOUD && runsOn !== computers.runPlace) {
      const result = await connect(runsOn);
      // Null means cancelled, which is no failure and leaves no note.
      if (!result) return;
      if ('problem' in result) {
        void accountQuery.refetch();
        return setNote(result.problem);
      }
      computer = { device_id: runsOn, name: result.device.name ?? '' };
    }
    // Looked up after the waits and used for both steps below, so that the tick and the save
    // concern the same key.
    const key = currentSelectionKey(chatKey);
    tickComputers(key, { allowed, cloud }, computer);
    onChosen?.();
    // Runs after the local change and after `onChosen`. If saving fails, the error reaches the
    // `catch` in `toggle` and becomes a note.
    if (!isDraftKey(key)) await saveTickedComputers(key);
  }

  // While a connection is being made, ticks on computers are ignored, and one on the cloud
  // computer only cancels the connection without changing its tick.
  function toggle(place: string) {
    if (connectingId) {
      if (place === CLOUD) cancel();
      return;
    }
    setNote(null);
    toggleAndSave(place).catch((failure: unknown) => setNote(userErrorMessage(failure)));
  }

  const { allowed, runPlace, online, servers, offline } = readChatComputers(chatKey, language);
  // `retry` is offered only if the account's list failed to load and there is no older list to
  // show.
  return {
    online,
    isServer: (device: LocalDevice) => servers.includes(device),
    offline,
    connectingId,
    note,
    isLoading: accountQuery.isLoading || chatQuery.isLoading,
    retry: hasLoadFailed(accountQuery) && !accountQuery.data ? () => void accountQuery.refetch() : undefined,
    isTicked: (place: string) => isTicked(place, allowed, runPlace),
    toggle,
  };
}

export type AllowedComputers = ReturnType<typeof useAllowedComputers>;
