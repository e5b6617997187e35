import { type QueryKey, queryOptions, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import type { AutofillPart } from '@/api/endpoints/devices/cloudBrowser';
import { isNotFound } from '@/api/request/apiError';
import { useIsPageCurrent } from '@/auth/useIsPageCurrent';
import { useSavingAttempt } from '@/auth/useSavingAttempt';
import { useTranslation } from '@/i18n/translation';
import { useToast } from '@/ui/notices/useToast';
import { refusalText, refusedKinds } from './savedRecords';

export const savedLoginsQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['browser-logins', ownerId],
    queryFn: ({ signal }) => api.listBrowserLogins({ ownerId, signal }),
    retry: false,
  });

export const autofillQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['browser-autofill', ownerId],
    queryFn: ({ signal }) => api.getBrowserAutofill({ ownerId, signal }),
    retry: false,
  });

type SaveAndLeaveOptions = {
  ownerId: string;
  /** What the form edits; missing for a login. */
  part?: AutofillPart;
  maxItems?: number;
  /** Empties the form, so that leaving it doesn't ask about unsaved changes. */
  clear: () => void;
  leave: () => void;
};

/** Saves or deletes an entry, then leaves its form. `refused` names the fields that the server didn't accept. */
export function useSaveAndLeave({ ownerId, part, maxItems = 0, clear, leave }: SaveAndLeaveOptions) {
  const { t, i18n } = useTranslation();
  const client = useQueryClient();
  const toast = useToast();
  const isPageCurrent = useIsPageCurrent(ownerId);
  const [refused, setRefused] = useState<readonly string[]>([]);
  const { busy, error, attempt } = useSavingAttempt(ownerId, (failure) => {
    const kinds = refusedKinds(failure);
    setRefused(kinds);
    return refusalText(t, kinds, { part, maxItems, language: i18n.language });
  });
  const saveAndLeave = (call: () => Promise<unknown>, queryKey: QueryKey) =>
    void attempt(async () => {
      setRefused([]);
      // "Not found" means that the entry was deleted on another device, so a retry would be useless.
      await call().catch((failure: unknown) => {
        if (!isNotFound(failure)) throw failure;
        if (isPageCurrent()) toast.show(t('errors.notFound'), 'error');
      });
      if (isPageCurrent()) clear();
      await client.invalidateQueries({ queryKey });
      if (isPageCurrent()) leave();
    });
  return { busy, error, refused, saveAndLeave };
}
