import { useQueryClient } from '@tanstack/react-query';
import { useNavigation } from 'expo-router';
import { useStillWanted } from '@/auth/useStillWanted';
import { useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { useAttempt } from '@/ui/controls/useAttempt';
import { useToast } from '@/ui/toast/ToastProvider';

/** Everything on screen that a gift changes. */
const MOVED = [['gifts'], ['balance'], ['credit-usage-history']] as const;

/** Sends and settles gifts, one at a time. Only the page that asked for it tells what came of it. */
export function useGiftActions(ownerId: string) {
  const { t } = useTranslation();
  const toast = useToast();
  const client = useQueryClient();
  const navigation = useNavigation();
  const isThere = useStillWanted(ownerId);
  const isShown = () => isThere() && navigation.isFocused();
  const { busy, attempt } = useAttempt((failure) => {
    const isTooMuch = readFailure(failure).message === 'gift_insufficient';
    if (isShown()) toast.show(t(isTooMuch ? 'gifts.insufficient' : 'gifts.error'), 'error');
    return null;
  });

  /** Says whether it was done. What is on screen is read again either way: only the answer may have been lost. */
  const run = async (move: () => Promise<unknown>, done: string): Promise<boolean> =>
    attempt(async () => {
      try {
        await move();
        if (isShown()) toast.success(done);
      } finally {
        await Promise.all(MOVED.map((queryKey) => client.invalidateQueries({ queryKey })));
      }
    });
  return { busy, run };
}
