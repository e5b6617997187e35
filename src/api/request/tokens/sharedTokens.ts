import { session } from '@/api/session/session';
import { isRecord } from '@/lib/isRecord';
import { joinWindows, otherWindows } from '@/platform/storage/openWindows';

const ANSWER_MS = 300;
/** On a busy device, a window takes its time. Only who would be signed out waits for that. */
const LATE_ANSWER_MS = 5000;

type Adopt = (access: string, refresh: string) => Promise<void>;

/**
 * A window of a browser that was duplicated brings the refresh token of the other one along, and the server takes it
 * once: what one of them gets for it counts for both.
 */
export function shareTokens(adopt: Adopt) {
  /** Refresh tokens that this window had before, and whose they were. */
  const replaced = new Map<string, string | null>();
  let answered = () => {};

  const tell = joinWindows('tokens', (words) => {
    if (!isRecord(words)) return;
    const { asked, instead, access, refresh } = words;
    if (typeof asked === 'string') tellSuccessor(asked);
    const isForUs = typeof instead === 'string' && instead === session.getRefreshToken();
    if (isForUs && typeof access === 'string' && typeof refresh === 'string')
      void adopt(access, refresh).then(() => answered());
  });

  function tellSuccessor(token: string) {
    if (!replaced.has(token) || replaced.get(token) !== session.getUserId()) return;
    tell({ instead: token, access: session.getAccessToken(), refresh: session.getRefreshToken() });
  }

  return {
    /** To be called as soon as newer tokens are in use. */
    noteReplaced(token: string) {
      replaced.set(token, session.getUserId());
      tellSuccessor(token);
    },
    /** Ends once the other windows had the time to hand over newer tokens: more of it when the server has refused these. */
    async askForNewer(token: string, isRefused = false): Promise<void> {
      if (!(await otherWindows()).size) return;
      await new Promise<void>((resolve) => {
        answered = resolve;
        setTimeout(resolve, isRefused ? LATE_ANSWER_MS : ANSWER_MS);
        tell({ asked: token });
      });
    },
  };
}
