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
     * Call this before each opening. After a 401 it refreshes the token once, even if the token seems valid
     * by the device's clock. If the new token is refused as well, the token isn't the reason.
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
