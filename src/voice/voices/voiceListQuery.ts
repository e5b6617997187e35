/*
 * Loads the voice lists of a user and keeps them in the query cache, where other code can read,
 * refresh or edit them. Each load turns the answer into a full list and then moves a voice chosen
 * on the device to the account. Lists are cached by user and voice language. While a clone is in
 * training, the hook asks again every few seconds, but only for a limited time per clone.
 */
import { queryOptions, useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { retryInterval } from '@/cache/queryRetries';
import type { UiLanguage } from '@/i18n/languages';
import { voiceCallLang } from '../voiceLanguage';
import { moveDeviceVoice } from './deviceVoice';
import { toVoiceList, type VoiceCallVoices } from './voiceList';

const FRESH_MS = 5 * 60_000;
const POLL_MS = 4000;
/** A clone that is still in training after this time has probably failed. */
const MAX_POLLING_MS = 5 * 60_000;

/** By clone, in ms since 1970. */
const trainingSince = new Map<string, number>();

/**
 * The first call for a clone notes the time, and later calls measure from it. The note outlives
 * the component, so opening the picker again doesn't start a new five minutes.
 */
function isStillPolled(cloneId: string): boolean {
  const since = trainingSince.get(cloneId) ?? Date.now();
  trainingSince.set(cloneId, since);
  return Date.now() - since < MAX_POLLING_MS;
}

/** Without a language, the key matches the lists in all languages. */
export const voiceCallVoicesKey = (userId: string, language?: UiLanguage) =>
  language
    ? (['voice-call-voices', userId, voiceCallLang(language)] as const)
    : (['voice-call-voices', userId] as const);

const voiceListQuery = (userId: string, language: UiLanguage) =>
  queryOptions({
    queryKey: voiceCallVoicesKey(userId, language),
    // The move is part of the load, so the cached list already has the moved voice as `selected`.
    queryFn: async ({ signal }) =>
      moveDeviceVoice(toVoiceList(await api.voiceCallVoices(voiceCallLang(language), { signal }))),
    staleTime: FRESH_MS,
    retry: 1,
  });

export const useVoiceCallVoices = (userId: string, language: UiLanguage, enabled = true) =>
  useQuery({
    ...voiceListQuery(userId, language),
    enabled: enabled && userId !== '',
    // Asks every 4 seconds, thus about 75 times in five minutes, while a clone is in training.
    // After that `retryInterval` decides.
    refetchInterval: (query) => {
      // `filter` instead of `some`, because `isStillPolled` must see every clone in training.
      const stillPolled = query.state.data?.clones.filter(
        ({ id, status }) => status === 'training' && isStillPolled(id),
      );
      return stillPolled?.length ? POLL_MS : retryInterval(query);
    },
  });

/**
 * Only reads the cache and sends no request; undefined if this list was not loaded yet.
 */
export const cachedVoices = (userId: string, language: UiLanguage) =>
  queryClient.getQueryData(voiceListQuery(userId, language).queryKey);

/**
 * With `staleTime: 0` a request is sent even if the cached list is younger than five minutes. The
 * promise rejects if the load fails.
 */
export const refreshVoiceCallVoices = (userId: string, language: UiLanguage) =>
  queryClient.fetchQuery({ ...voiceListQuery(userId, language), staleTime: 0 });

export const invalidateVoiceCallVoices = (userId: string): Promise<void> =>
  queryClient.invalidateQueries({ queryKey: voiceCallVoicesKey(userId) });

/**
 * Changes the cached lists of the user in all languages without a request. An entry without data
 * stays as it is. `edit` must return a new list and not change the one it gets, since components
 * may be showing that one.
 */
export function patchVoiceCallVoices(userId: string, edit: (list: VoiceCallVoices) => VoiceCallVoices) {
  queryClient.setQueriesData<VoiceCallVoices>(
    { queryKey: voiceCallVoicesKey(userId) },
    (list) => list && edit(list),
  );
}
