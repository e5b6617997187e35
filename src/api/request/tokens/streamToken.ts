import { session } from '@/api/session/session';
import { ensureValidAccessToken, replaceToken } from './tokenLifecycle';

export function createStreamToken() {
  let refused = false;
  let renewed = false;
  let used: string | null = null;
  return {
    noteStatus(status: number) {
      refused = status === 401;
      if (status < 400) renewed = false;
    },
    /**
     * Call this each time before the stream is opened. After a 401 it refreshes the token once, even if the
     * token isn't due by the device's clock.
     */
    async makeReady(): Promise<void> {
      if (refused && !renewed) {
        renewed = true;
        await replaceToken(used).catch(() => {});
      } else await ensureValidAccessToken();
      used = session.getAccessToken();
    },
  };
}
