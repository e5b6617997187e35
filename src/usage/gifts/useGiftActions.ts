import { useQueryClient } from '@tanstack/react-query';
import { useNavigation } from 'expo-router';
import { api } from '@/api/api';
import type { Gift } from '@/api/endpoints/account/gifts';
import { useIsPageCurrent } from '@/auth/useIsPageCurrent';
import { useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { useAttempt } from '@/ui/controls/useAttempt';
import { useToast } from '@/ui/notices/useToast';
import { giftsQuery } from './giftQueries';

/** `isDone` finds the gift in the server's list and tells whether the request has reached its aim. */
type GiftAction = {
  request: () => Promise<unknown>;
  isDone: (gift: Gift) => boolean;
  successText: string;
};

export function useGiftActions(ownerId: string) {
  const { t } = useTranslation();
  const toast = useToast();
  const client = useQueryClient();
  const navigation = useNavigation();
  const isPageCurrent = useIsPageCurrent(ownerId);
  const isShown = () => isPageCurrent() && navigation.isFocused();
  const { busy, attempt } = useAttempt(() => null);

  const showFailure = (failure: unknown) => {
    const isTooMuch = readFailure(failure).message === 'gift_insufficient';
    if (isShown()) toast.show(t(isTooMuch ? 'gifts.insufficient' : 'gifts.error'), 'error');
  };
  /** Called after a failure, too: the server may have changed the gift although its answer was lost. */
  const refreshGifts = () => {
    for (const kind of ['balance', 'credit-usage-history'] as const) {
      void client.invalidateQueries({ queryKey: [kind] });
    }
    return client.invalidateQueries({ queryKey: giftsQuery(ownerId).queryKey, exact: true });
  };

  /** Ignores a failure if the gift was settled after all: the answer was lost, or another device was faster. */
  const throwUnlessDone = (isDone: GiftAction['isDone']) => async (failure: unknown) => {
    const answer = await api.getGifts({ ownerId }).catch(() => null);
    if (!answer?.gifts?.some(isDone)) throw failure;
  };

  const run = ({ request, isDone, successText }: GiftAction): Promise<boolean> =>
    attempt(async () => {
      try {
        await request().catch(throwUnlessDone(isDone));
        if (isShown()) toast.success(successText);
      } catch (failure) {
        showFailure(failure);
        throw failure;
      } finally {
        await refreshGifts();
      }
    });
  return { busy, run };
}
