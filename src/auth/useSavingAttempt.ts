/*
 * Passes work on to `useAttempt` with a handler in between, which sees a failure first and then
 * hands it on.
 */
import { session } from '@/api/session/session';
import { t } from '@/i18n/translation';
import { type FailureWording, useAttempt } from '@/ui/controls/useAttempt';
import { useToast } from '@/ui/notices/useToast';
import { useIsPageCurrent } from './useIsPageCurrent';

/** Like `useAttempt`, but shows the error in a toast if the user has left the form. */
export function useSavingAttempt(ownerId: string, wording: FailureWording) {
  const toast = useToast();
  const saving = useAttempt(wording);
  const isPageCurrent = useIsPageCurrent(ownerId);
  const showToastAfterLeaving = (failure: unknown): never => {
    const text = wording(failure, t);
    // No toast for another user who has signed in since.
    if (text && !isPageCurrent() && session.getUserId() === ownerId) toast.errorAsWritten(text);
    // Thrown again, or `useAttempt` would take the failed work for done.
    throw failure;
  };
  return {
    ...saving,
    attempt: (work: () => Promise<unknown>) => saving.attempt(() => work().catch(showToastAfterLeaving)),
  };
}
