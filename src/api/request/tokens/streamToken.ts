import { session } from '@/api/session/session';
import { ensureValidAccessToken, replaceToken } from './tokenLifecycle';

/** Keeps the access token valid for a stream that is opened again and again. */
export function createStreamToken() {
  let wasRefused = false;
  let hasRefreshed = false;
  let lastToken: string | null = null;
  return {
    noteStatus(status: number) {
      wasRefused = status === 401;
      if (status < 400) hasRefreshed = false;
    },
    /**
     * Call this each time before the stream is opened. After a 401 it refreshes the token once, even if the
     * token isn't due by the device's clock.
     */
    async makeReady(): Promise<void> {
      if (wasRefused && !hasRefreshed) {
        hasRefreshed = true;
        await replaceToken(lastToken).catch(() => {});
      } else await ensureValidAccessToken();
      lastToken = session.getAccessToken();
    },
  };
}
