import { useQueryClient } from '@tanstack/react-query';
import { useNavigation } from 'expo-router';
import { api } from '@/api/api';
import type { Gift } from '@/api/endpoints/account/gifts';
import { useStillWanted } from '@/auth/useStillWanted';
import { useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { useAttempt } from '@/ui/controls/useAttempt';
import { useToast } from '@/ui/toast/ToastProvider';
import { giftsQuery } from './giftQueries';

type Move = {
  call: () => Promise<unknown>;
  /** Whether a gift shows that it was done. */
  isDone: (gift: Gift) => boolean;
  /** Said then. */
  done: string;
};

/** Sends and settles gifts, one at a time. Only the page that asked for it tells what came of it. */
export function useGiftActions(ownerId: string) {
  const { t } = useTranslation();
  const toast = useToast();
  const client = useQueryClient();
  const navigation = useNavigation();
  const isThere = useStillWanted(ownerId);
  const isShown = () => isThere() && navigation.isFocused();
  const { busy, attempt } = useAttempt(() => null);

  const tellFailure = (failure: unknown) => {
    const isTooMuch = readFailure(failure).message === 'gift_insufficient';
    if (isShown()) toast.show(t(isTooMuch ? 'gifts.insufficient' : 'gifts.error'), 'error');
  };
  /** Also after a failure: only the answer may have been lost. */
  const readAgain = () => {
    for (const kind of ['balance', 'credit-usage-history'] as const) {
      void client.invalidateQueries({ queryKey: [kind] });
    }
    return client.invalidateQueries({ queryKey: giftsQuery(ownerId).queryKey, exact: true });
  };

  /** For any failure: the answer may have been lost, or another device of the account was faster. */
  const unlessDone = (isDone: Move['isDone']) => async (failure: unknown) => {
    const answer = await api.getGifts({ ownerId }).catch(() => null);
    if (!answer?.gifts?.some(isDone)) throw failure;
  };

  /** Says whether it was done, once the screen says so too. */
  const run = ({ call, isDone, done }: Move): Promise<boolean> =>
    attempt(async () => {
      try {
        await call().catch(unlessDone(isDone));
        if (isShown()) toast.success(done);
      } catch (failure) {
        tellFailure(failure);
        throw failure;
      } finally {
        await readAgain();
      }
    });
  return { busy, run };
}
