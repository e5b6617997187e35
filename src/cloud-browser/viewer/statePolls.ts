import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import { withNews } from './pageState';

const EVERY_MS = 1000;
const RESTING_MS = 2500;

type FollowPageOptions = {
  /** `after` is the `seq` of the last known change. */
  ask: (after: number, signal: AbortSignal) => Promise<BrowserState>;
  onPage: (page: BrowserState) => void;
  onAsleep: () => void;
  onFailing: () => void;
};

export function followPage({ ask, onPage, onAsleep, onFailing }: FollowPageOptions) {
  const lifetime = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let after = -1;
  let hasAnswered = false;
  /**
   * State that the WebSocket has reported since the last request was sent, which makes it newer than the
   * response.
   */
  let newer: BrowserState = {};

  function take(reply: BrowserState | null): number {
    if (!reply || reply.error) {
      after = -1;
      // A single failed request is ignored; only a second failure in a row is reported.
      if (!hasAnswered) onFailing();
      const waitMs = hasAnswered ? EVERY_MS : RESTING_MS;
      hasAnswered = false;
      return waitMs;
    }
    hasAnswered = true;
    if (!reply.active) {
      after = -1;
      onAsleep();
      return RESTING_MS;
    }
    after = reply.seq ?? -1;
    onPage(withNews(withNews({}, reply), newer));
    return EVERY_MS;
  }

  async function look() {
    newer = {};
    const reply = await ask(after, lifetime.signal).catch(() => null);
    if (!lifetime.signal.aborted) timer = setTimeout(look, take(reply));
  }
  void look();

  return {
    overrule(news: BrowserState) {
      newer = withNews(newer, news);
    },
    startOver() {
      after = -1;
    },
    stop() {
      lifetime.abort();
      clearTimeout(timer);
    },
  };
}
