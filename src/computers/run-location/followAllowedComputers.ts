import { QueryObserver } from '@tanstack/react-query';
import { queryClient } from '@/cache/queryClient';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { conversationComputersQuery, LIST_POLL_MS, registeredComputersQuery } from '../computerQueries';
import {
  chooseCloudSelection,
  isDraftKey,
  localDeviceSelectionOf,
  setLocalDeviceSelection,
  subscribeLocalDeviceSelections,
} from './localDeviceSelection';
import { allowedPlaces, CLOUD, currentPlace, nextRunLocation } from './runLocationRules';

/** Used while the chosen computer is offline, because it may come back at any moment. */
const OFFLINE_POLL_MS = 10_000;

/**
 * Moves a chat to another computer when it may no longer use the current one, even if another device decided
 * that. `key` is a conversation id or the draft key of a new chat. Returns a function that stops this.
 */
export function followAllowedComputers(key: string): () => void {
  const chosenId = () => localDeviceSelectionOf(key).device?.device_id ?? '';
  const registered = new QueryObserver(queryClient, {
    ...registeredComputersQuery,
    refetchInterval: ({ state }) => {
      const isAway = chosenId() !== '' && currentPlace(state.data?.devices ?? [], chosenId()) === CLOUD;
      return isAway ? OFFLINE_POLL_MS : LIST_POLL_MS;
    },
  });
  const ofChat = isDraftKey(key) ? null : new QueryObserver(queryClient, conversationComputersQuery(key));

  function moveIfForbidden() {
    const { ready, unsaved } = localDeviceSelectionOf(key);
    // Reads the cache instead of the observers' results: observers are notified one after the other, so two
    // pages of one chat could undo each other's choice.
    const account = queryClient.getQueryData(registeredComputersQuery.queryKey);
    const choice = unsaved ?? (ofChat && queryClient.getQueryData(conversationComputersQuery(key).queryKey));
    const isLoaded = ready && (choice || !ofChat);
    if (!isLoaded || !account?.devices) return;
    const next = nextRunLocation(allowedPlaces(choice, account), account.devices, chosenId());
    if (next === CLOUD) chooseCloudSelection(key);
    else if (next) setLocalDeviceSelection(key, { device_id: next.device_id, name: next.name ?? '' });
  }

  const stop = combineUnsubscribes(
    registered.subscribe(moveIfForbidden),
    ofChat?.subscribe(moveIfForbidden),
    subscribeLocalDeviceSelections(moveIfForbidden),
  );
  moveIfForbidden();
  return stop;
}
