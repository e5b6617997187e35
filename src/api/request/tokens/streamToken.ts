import { session } from '@/api/session/session';
import { ensureValidAccessToken, replaceToken } from './tokenLifecycle';

/** The token of a stream that is opened again and again. */
export function createStreamToken() {
  let refused = false;
  let renewed = false;
  let used: string | null = null;
  return {
    /** The status with which the server answered the stream. */
    noteStatus(status: number) {
      refused = status === 401;
      if (status < 400) renewed = false;
    },
    /**
     * Before each opening. A refused token is renewed once, however long it should last by the device's clock.
     * When the new one is refused too, the token isn't the reason.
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
