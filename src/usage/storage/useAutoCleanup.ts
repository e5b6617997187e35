/*
 * Loads the user's cleanup period and handles changing it. Choosing a period first fetches a
 * preview of what would be deleted, which waits as `pending` until the caller saves or cancels;
 * turning cleanup off is saved at once. Saving writes the answer to the cache and refreshes the
 * lists that a cleanup may have changed.
 */
import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query';
import { useRef, useState } from 'react';
import { api } from '@/api/api';
import { storageUsageQuery } from '@/cache/account/storageUsageQuery';
import { retryUntilAnswered } from '@/cache/queryRetries';
import { showAnswer } from '@/cache/showAnswer';
import { holdAppUpdateWhile } from '@/update/calm/holds';
import { FILE_LIST_QUERIES } from '@/work/library/workListQueries';
import type { CleanupPreview } from './cleanupTexts';

const cleanupQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['auto-cleanup', ownerId],
    queryFn: ({ signal }) => api.getAutoCleanup(null, { ownerId, signal }),
  });

/** A chosen period that the user hasn't confirmed yet. `preview` says what will be deleted; null while loading. */
type PendingPeriod = { days: number; preview: CleanupPreview | null };

export function useAutoCleanup(ownerId: string) {
  const client = useQueryClient();
  const setting = useQuery(cleanupQuery(ownerId));
  const { queryKey } = cleanupQuery(ownerId);
  const [pending, setPending] = useState<PendingPeriod | null>(null);
  const [saving, setSaving] = useState(false);
  /** The period that couldn't be saved or previewed. */
  const [failedDays, setFailedDays] = useState<number | null>(null);
  // Raised by each `cancel`, so that a slow preview can tell it has been superseded. A ref,
  // because the running call must see the current number and not the one from its render.
  const newestChoice = useRef(0);
  // Counts as off while the setting is loading, so choosing 0 then does nothing.
  const savedDays = setting.data?.days ?? 0;

  const cancel = () => {
    newestChoice.current += 1;
    setPending(null);
    setFailedDays(null);
  };

  const refreshCleanedLists = () => {
    for (const list of [storageUsageQuery(ownerId).queryKey, ['threads'] as const, ...FILE_LIST_QUERIES])
      void client.invalidateQueries({ queryKey: list });
  };

  const save = async (days: number) => {
    setSaving(true);
    setFailedDays(null);
    try {
      const answer = await holdAppUpdateWhile(() => api.setAutoCleanup(days, { ownerId }));
      await showAnswer(client, queryKey, answer);
      // Comes after the answer is in the cache, so the confirmation closes once the new period is
      // the saved one.
      cancel();
      const { chats, files, bytes, workspace } = answer.cleaned ?? {};
      if (chats || files || bytes || workspace?.items) refreshCleanedLists();
    } catch {
      // `pending` is kept, so the user can try again with the same preview.
      setFailedDays(days);
      // The server may have saved the period and deleted items although its answer was lost.
      void client.invalidateQueries({ queryKey });
      refreshCleanedLists();
    } finally {
      setSaving(false);
    }
  };

  const choose = async (days: number) => {
    if (saving) return;
    cancel();
    if (days === savedDays) return;
    if (days === 0) return save(0);
    // Must be read after `cancel`, which raises the number. If 30 and then 90 are chosen, the
    // answer for 30 finds a newer number and is dropped.
    const thisChoice = newestChoice.current;
    const isWanted = () => thisChoice === newestChoice.current;
    setPending({ days, preview: null });
    try {
      const { preview } = await retryUntilAnswered(() => api.getAutoCleanup(days, { ownerId }), isWanted);
      // An empty object means that the preview has arrived without details; null would still mean
      // loading.
      if (isWanted()) setPending({ days, preview: preview ?? {} });
    } catch {
      if (isWanted()) setFailedDays(days);
    }
  };

  return {
    setting,
    // If the period was saved after all, nothing is left to confirm.
    pending: pending?.days === savedDays ? null : pending,
    failed: failedDays !== null && failedDays !== savedDays,
    saving,
    choose,
    save,
    cancel,
  };
}
