import { session } from '@/api/session/session';
import { useAttempt } from '@/ui/controls/useAttempt';
import { useToast } from '@/ui/notices/useToast';

/** `run` performs an action and shows a toast if it fails, unless another user has signed in meanwhile. */
export function useAttemptWithToast(failureText: string) {
  const toast = useToast();
  const { busy, attempt } = useAttempt();
  const run = (action: () => Promise<unknown>) => {
    const userId = session.getUserId();
    const showFailure = () => {
      if (session.getUserId() === userId) toast.show(failureText, 'error');
    };
    return attempt(() => action().catch(showFailure));
  };
  return { busy, run };
}
