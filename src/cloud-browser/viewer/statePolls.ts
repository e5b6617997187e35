import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import { mergePageState } from './pageState';

const POLL_MS = 1000;
/** While the browser is asleep or the server fails. */
const SLOW_POLL_MS = 2500;

type FollowPageOptions = {
  /** `lastSeq` is the number of the last known change, or -1. The server answers with what has changed since. */
  poll: (lastSeq: number, signal: AbortSignal) => Promise<BrowserState>;
  onPage: (page: BrowserState) => void;
  onAsleep: () => void;
  onFailing: () => void;
};

/** Polls the state of the web page: its address, tabs, size and what the assistant asks for. */
export function followPage({ poll, onPage, onAsleep, onFailing }: FollowPageOptions) {
  const lifetime = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let lastSeq = -1;
  let lastSucceeded = false;
  /**
   * State that the WebSocket has reported since the last request was sent, which makes it newer than the
   * response.
   */
  let socketChanges: BrowserState = {};

  /** Returns the time until the next request. */
  function handleReply(reply: BrowserState | null): number {
    if (!reply || reply.error) {
      lastSeq = -1;
      // A single failure after a successful request isn't reported.
      const isSingleFailure = lastSucceeded;
      lastSucceeded = false;
      if (isSingleFailure) return POLL_MS;
      onFailing();
      return SLOW_POLL_MS;
    }
    lastSucceeded = true;
    if (!reply.active) {
      lastSeq = -1;
      onAsleep();
      return SLOW_POLL_MS;
    }
    lastSeq = reply.seq ?? -1;
    // Merging into {} leaves out what isn't part of the page's state, such as `seq`.
    onPage(mergePageState(mergePageState({}, reply), socketChanges));
    return POLL_MS;
  }

  async function pollOnce() {
    socketChanges = {};
    const reply = await poll(lastSeq, lifetime.signal).catch(() => null);
    if (!lifetime.signal.aborted) timer = setTimeout(pollOnce, handleReply(reply));
  }
  void pollOnce();

  return {
    /** Call with changes that arrived through the WebSocket. */
    addSocketChanges(changes: BrowserState) {
      socketChanges = mergePageState(socketChanges, changes);
    },
    /** The next answer will contain the whole state. */
    forgetLastChange() {
      lastSeq = -1;
    },
    stop() {
      lifetime.abort();
      clearTimeout(timer);
    },
  };
}
