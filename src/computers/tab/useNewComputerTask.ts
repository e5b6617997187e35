import { api } from '@/api/api';
import { useIsPageCurrent } from '@/auth/useIsPageCurrent';
import { queryClient } from '@/cache/queryClient';
import { userErrorMessage } from '@/i18n/errorWording';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { useAttempt } from '@/ui/controls/useAttempt';
import { useToast } from '@/ui/notices/useToast';
import { registeredComputersQuery } from '../computerQueries';
import { type ChosenComputer, tickComputers } from '../run-location/localDeviceSelection';

/** The computers of the new chat: those that new chats usually have, and the chosen one. */
function allowComputer(
  allowed: 'all' | readonly string[] | null | undefined,
  computer: ChosenComputer | null,
) {
  if (allowed === 'all') return allowed;
  return [...new Set([...(allowed ?? []), ...(computer ? [computer.device_id] : [])])];
}

/** `startTask` opens a new chat that runs on the given computer; null stands for the cloud computer. */
export function useNewComputerTask(ownerId: string) {
  const { t } = useTranslation();
  const toast = useToast();
  const { busy, attempt } = useAttempt();
  const isPageCurrent = useIsPageCurrent(ownerId);

  const startTask = (computer: ChosenComputer | null) =>
    attempt(async () => {
      try {
        const [{ id }, account] = await Promise.all([
          api.createConversation(''),
          queryClient.fetchQuery(registeredComputersQuery).catch(() => null),
        ]);
        if (!isPageCurrent()) return;
        // The chat saves this choice on the server once it is open.
        const allowed = allowComputer(account?.allowed, computer);
        tickComputers(id, { allowed, cloud: !computer, chatOnly: true }, computer);
        pushPage({ pathname: '/chat/[id]', params: { id } });
      } catch (failure) {
        if (isPageCurrent()) toast.show(userErrorMessage(failure, t('conversations.createFailed')), 'error');
      }
    });
  return { isStarting: busy, startTask: (computer: ChosenComputer | null) => void startTask(computer) };
}
