/*
 * Resets the cloud computer and shows it as asleep at once, before the server's next answer
 * confirms it.
 */
import { useQueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { userErrorMessage } from '@/i18n/errorWording';
import { useTranslation } from '@/i18n/translation';
import { useAttempt } from '@/ui/controls/useAttempt';
import { computerStateQuery } from '../computerQueries';

const ASLEEP = {
  state: 'off',
  active: null,
  current_url: '',
  tabs: [],
  logged_in: [],
  started_at: null,
} as const;

export function useComputerReset(ownerId: string) {
  const { t } = useTranslation();
  const client = useQueryClient();
  const { busy, error, setError, attempt } = useAttempt((failure) =>
    userErrorMessage(failure, t('browser.controlFailed')),
  );
  const { queryKey } = computerStateQuery(ownerId);
  // `attempt` supplies `busy` and `error`. An empty cache stays empty, because `state &&` passes
  // undefined through.
  const reset = () =>
    attempt(async () => {
      try {
        await api.resetComputer();
        // Otherwise an answer requested before the reset could overwrite the edit below.
        await client.cancelQueries({ queryKey });
        client.setQueryData(queryKey, (state) => state && { ...state, cloud: { ...state.cloud, ...ASLEEP } });
      } finally {
        // Runs after a failure, too, so the real state is fetched either way.
        void client.invalidateQueries({ queryKey });
      }
    });
  return { busy, error, forgetError: () => setError(null), reset };
}
