/*
 * Keeps a WebSocket to the cloud browser alive and sends numbered batches of input over it, which
 * the server confirms by id. Each attempt fetches an address, opens a socket and waits for
 * "ready"; from then on, a watchdog checks the connection with pings. Failures end in
 * `reconnectLater`, which drops the socket and plans the next attempt after a growing pause.
 * Unconfirmed input isn't sent again but handed to the listener. The functions share the variables
 * of one closure, and `disconnect` resets them together.
 */
import {
  type BrowserInputEvent,
  type BrowserState,
  browserState,
} from '@/api/endpoints/devices/cloudBrowser';
import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';
import { inputClock } from './inputClock';

/**
 * Counts from the opening of the socket; fetching the address has its own limit.
 */
const READY_TIMEOUT_MS = 3000;
const PING_EVERY_MS = 15_000;
/** Input that stays unanswered for this long triggers an early ping. */
const PROBE_AFTER_MS = 1500;
/** A ping that stays unanswered for this long ends the connection. */
const SILENCE_DEAD_MS = 4000;
const DRAIN_TIMEOUT_MS = 5000;
const RETRY_FIRST_MS = 5000;
const RETRY_MAX_MS = 60_000;
const ADDRESS_TIMEOUT_MS = 10_000;
/**
 * The limits for pings and silence are noticed only at a check, so they take effect up to 500 ms
 * late.
 */
const CHECK_EVERY_MS = 500;

export type BrowserChannelMessage =
  | { readonly type: 'ready' }
  /** The server has applied all input up to this id. */
  | { readonly type: 'applied'; readonly id: number; readonly state: BrowserState }
  | { readonly type: 'focus'; readonly isEditable: boolean };

/**
 * A state with an id confirms input, even if it also tells the focus; without an id, only the
 * focus counts. An id that isn't a number becomes NaN, which confirms nothing because comparisons
 * with it are false.
 */
function readMessage(data: unknown): BrowserChannelMessage | null {
  const message = typeof data === 'string' ? parseJson(data) : null;
  if (!isRecord(message)) return null;
  const { type, id, ...fields } = message;
  if (type === 'ready') return { type };
  if (type !== 'state') return null;
  if ('id' in message) return { type: 'applied', id: Number(id), state: browserState(fields) ?? {} };
  return 'editable_focused' in fields
    ? { type: 'focus', isEditable: Boolean(fields.editable_focused) }
    : null;
}

type Input = readonly BrowserInputEvent[];

export type BrowserChannelListener = {
  /**
   * `input` is what this state newly confirmed, in the order sent; it can be empty.
   */
  onState(state: BrowserState, input: Input): void;
  /**
   * Called only if unconfirmed input was left. The server may have applied some of it.
   */
  onLost(input: Input): void;
};

export type BrowserChannel = ReturnType<typeof createBrowserChannel>;

type BrowserChannelOptions = {
  url: () => Promise<string>;
  onFocus?: (isEditable: boolean) => void;
};

/** "connecting": the server isn't ready yet. "resting": waiting before the next attempt. */
type Phase = 'connecting' | 'ready' | 'resting' | 'closed';

/**
 * Sends input to the cloud browser over a WebSocket, which is faster than HTTP requests. Reconnects until
 * closed, and doesn't report errors.
 */
export function createBrowserChannel({ url, onFocus }: BrowserChannelOptions) {
  let phase: Phase = 'connecting';
  let socket: WebSocket | null = null;
  let phaseTimer: ReturnType<typeof setTimeout> | undefined;
  let watchdog: ReturnType<typeof setInterval> | undefined;
  let retryMs = RETRY_FIRST_MS;

  let lastId = 0;
  /** Input that was sent and not yet confirmed. */
  let inFlight: readonly { readonly id: number; readonly input: Input }[] = [];
  /** When the server last confirmed input, or when the oldest unconfirmed input was sent. */
  let waitingSince = 0;
  // Any message counts, even one that `readMessage` rejects, since it shows that the connection is
  // alive.
  let lastMessageAt = 0;
  let pingedAt = 0;
  let isPingOpen = false;

  let listener: BrowserChannelListener | null = null;
  /** Promises of `drained`, each with the id of the last input that it waits for. */
  let drainWaiters: readonly { readonly lastId: number; readonly resolve: () => void }[] = [];

  // A socket can be closing before its close event arrives, so the phase alone isn't enough.
  const isOpen = () => phase === 'ready' && socket?.readyState === WebSocket.OPEN;

  // A waiter removes itself by assigning a new array, so this loop over the old one isn't
  // disturbed.
  function resolveDrained(appliedId: number) {
    for (const waiter of drainWaiters) if (waiter.lastId <= appliedId) waiter.resolve();
  }

  // Returns the input left unconfirmed. The handlers go before `close()`, so the old socket can't
  // cause another reconnect.
  function disconnect(next: Phase) {
    phase = next;
    clearTimeout(phaseTimer);
    clearInterval(watchdog);
    if (socket) {
      socket.onmessage = socket.onclose = socket.onerror = null;
      try {
        socket.close();
      } catch {
        // The socket wasn't open yet.
      }
      socket = null;
    }
    const lostInput = inFlight.flatMap(({ input }) => input);
    // The server will never confirm lost input, so promises of `drained` must resolve now.
    inFlight = [];
    // No waiter waits for a later id, so this resolves them all.
    resolveDrained(lastId);
    return lostInput;
  }

  // The timer is set after `disconnect`, which would clear it. The listener comes last, so it
  // finds the retry already planned and can still cancel it with `close()`.
  function reconnectLater() {
    const lostInput = disconnect('resting');
    phaseTimer = setTimeout(connect, retryMs);
    retryMs = Math.min(2 * retryMs, RETRY_MAX_MS);
    if (lostInput.length) listener?.onLost(lostInput);
  }

  // Callers check `isOpen` first, because without a socket this sends nothing and still returns
  // true. After false, the channel is already waiting to reconnect.
  function sendMessage(message: object): boolean {
    try {
      socket?.send(JSON.stringify(message));
      return true;
    } catch {
      reconnectLater();
      return false;
    }
  }

  function checkConnection() {
    const now = inputClock();
    const isSilentFor = (ms: number) => now - lastMessageAt > ms;
    if (!isOpen()) return reconnectLater();
    if (isPingOpen) {
      // Counts from the ping, since a quiet connection may have been silent long before it.
      if (now - pingedAt > SILENCE_DEAD_MS && isSilentFor(SILENCE_DEAD_MS)) reconnectLater();
      return;
    }
    const isInputLate = inFlight.length > 0 && now - waitingSince > PROBE_AFTER_MS;
    // An early ping needs both late input and silence. If other messages keep arriving, only the
    // 15 s rule applies.
    if (now - pingedAt < PING_EVERY_MS && !(isInputLate && isSilentFor(PROBE_AFTER_MS))) return;
    pingedAt = now;
    isPingOpen = true;
    sendMessage({ type: 'ping', t: Math.round(now) });
  }

  function handleMessage(data: unknown) {
    lastMessageAt = inputClock();
    isPingOpen = false;
    const message = readMessage(data);
    // A second "ready" must not start another watchdog, as the first could then no longer be
    // cleared.
    if (message?.type === 'ready' && phase === 'connecting') {
      phase = 'ready';
      clearTimeout(phaseTimer);
      retryMs = RETRY_FIRST_MS;
      // Makes the first regular ping come 15 s after "ready".
      pingedAt = lastMessageAt;
      watchdog = setInterval(checkConnection, CHECK_EVERY_MS);
    } else if (message?.type === 'applied') {
      const { id, state } = message;
      // Confirmation is cumulative: with 1, 2 and 3 in flight, id 2 confirms 1 and 2.
      const applied = inFlight.filter((sent) => sent.id <= id);
      inFlight = inFlight.filter((sent) => !applied.includes(sent));
      waitingSince = lastMessageAt;
      // If 3 is the oldest input left, waiters for 2 or less resolve; if none is left, all do.
      resolveDrained(inFlight[0] ? inFlight[0].id - 1 : lastId);
      listener?.onState(
        state,
        applied.flatMap(({ input }) => input),
      );
    } else if (message?.type === 'focus') onFocus?.(message.isEditable);
  }

  function open(address: string) {
    // The address can arrive after `close()`, which doesn't stop the request for it.
    if (phase === 'closed') return;
    if (!address) return reconnectLater();
    try {
      socket = new WebSocket(address);
    } catch {
      return reconnectLater();
    }
    phaseTimer = setTimeout(reconnectLater, READY_TIMEOUT_MS);
    socket.onmessage = ({ data }) => handleMessage(data);
    socket.onclose = socket.onerror = reconnectLater;
  }

  function connect() {
    phase = 'connecting';
    // Belongs to this attempt alone, so an address that comes too late can't open a second socket
    // beside a newer attempt's.
    let hasTimedOut = false;
    phaseTimer = setTimeout(() => {
      hasTimedOut = true;
      reconnectLater();
    }, ADDRESS_TIMEOUT_MS);
    const handleUrl = (address: string) => {
      if (hasTimedOut) return;
      clearTimeout(phaseTimer);
      open(address);
    };
    // A failed request counts as an empty address, for which `open` plans another attempt.
    url().then(handleUrl, () => handleUrl(''));
  }
  connect();

  return {
    ready: isOpen,
    // Returns the input's id, or 0 if it wasn't accepted; input isn't queued for a later
    // connection.
    send(input: Input): number {
      if (!isOpen() || !input.length) return 0;
      const id = lastId + 1;
      // The id is taken only after sending worked, so refused input leaves no gap and isn't
      // reported as lost.
      if (!sendMessage({ type: 'input', id, events: input })) return 0;
      // Later input must not restart this clock, or steady typing would postpone the early ping.
      if (!inFlight.length) waitingSince = inputClock();
      lastId = id;
      inFlight = [...inFlight, { id, input }];
      return id;
    },
    /** Resolves once everything sent so far was applied or lost, or after `timeoutMs`. */
    drained(timeoutMs = DRAIN_TIMEOUT_MS): Promise<void> {
      if (!isOpen() || !inFlight.length) return Promise.resolve();
      return new Promise((resolve) => {
        // Keeps the last id as of this call, so input sent later doesn't prolong the wait.
        const waiter = {
          lastId,
          resolve() {
            clearTimeout(timer);
            drainWaiters = drainWaiters.filter((other) => other !== waiter);
            resolve();
          },
        };
        const timer = setTimeout(waiter.resolve, timeoutMs);
        drainWaiters = [...drainWaiters, waiter];
      });
    },
    listen(next: BrowserChannelListener | null) {
      listener = next;
    },
    close() {
      // Plans no new attempt. Unconfirmed input is dropped without `onLost`, while open promises
      // of `drained` resolve.
      disconnect('closed');
    },
  };
}
