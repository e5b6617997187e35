import { session } from '@/api/session/session';
import { useAttempt } from '@/ui/controls/useAttempt';
import { useToast } from '@/ui/toast/ToastProvider';

export function useAttemptWithToast(failed: string) {
  const toast = useToast();
  const { busy, attempt } = useAttempt();
  const run = (work: () => Promise<unknown>) => {
    const userId = session.getUserId();
    const tell = () => {
      if (session.getUserId() === userId) toast.show(failed, 'error');
    };
    return attempt(() => work().catch(tell));
  };
  return { busy, run };
}
