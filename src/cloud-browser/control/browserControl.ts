import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import { nextFrame } from '@/lib/nextFrame';
import { createQueue } from '@/lib/queue';
import type { BrowserChannel } from './browserChannel';
import { inputClock } from './inputClock';
import {
  type BrowserInputEvent,
  changesPage,
  DRAG_MOVE_MS,
  mergeInput,
  type PagePoint,
  pressedPointAfter,
} from './inputEvents';

const MAX_EVENTS = 64;

type Events = readonly BrowserInputEvent[];
type Reply = BrowserState | null;

/** "input": taps or text failed, and some of them may have arrived. */
export type BrowserFailure = 'input' | 'scroll' | 'command';

type BrowserControlOptions = {
  /** Sends input by an HTTP request. */
  post: (events: Events) => Promise<Reply>;
  /** The WebSocket, which may not be ready yet. */
  channel: () => BrowserChannel | null;
  onState: (state: BrowserState) => void;
  onFailure: (failureKind: BrowserFailure) => void;
};

const isRefused = (reply: Reply) => !reply?.active || reply.accepted === false || Boolean(reply.error);

const isTouch = ({ t }: BrowserInputEvent) => t === 'click' || t === 'down';
const isTyping = ({ t }: BrowserInputEvent) => t === 'text' || t === 'key';
const failureOf = (events: Events): BrowserFailure =>
  events.some((event) => isTouch(event) || isTyping(event)) ? 'input' : 'scroll';

/**
 * Sends input and commands to the cloud browser in order: over the WebSocket while it is ready and no HTTP
 * request is pending, or else by HTTP requests.
 */
export function createBrowserControl({ post, channel, onState, onFailure }: BrowserControlOptions) {
  let isOpen = true;
  const queueRequest = createQueue();
  let pendingRequests = 0;
  /** Input for a request that hasn't been sent yet. Further input is added here. */
  let batch: BrowserInputEvent[] | null = null;
  let lastMoveAt = 0;
  /**
   * Set while the mouse button is down. All events of a drag take the same route; `at` is the time of the last
   * one.
   */
  let drag: { route: 'socket' | 'request'; at: number } | null = null;
  /** A move or wheel event. Those until the next frame are merged into one. */
  let nextFrameEvent: BrowserInputEvent | null = null;
  let cancelFrame: (() => void) | null = null;
  /** Last known position of the mouse while its button is down; null while the button is up. */
  let pressedAt: PagePoint | null = null;
  let listenedChannel: BrowserChannel | null = null;

  const listener = {
    onState(state: BrowserState, events: Events) {
      onState(state);
      if (isRefused(state)) onFailure(failureOf(events));
    },
    onLost(events: Events) {
      if (events.some(changesPage)) onFailure(failureOf(events));
    },
  };
  function listenTo(next: BrowserChannel | null) {
    if (next === listenedChannel) return;
    listenedChannel?.listen(null);
    listenedChannel = next;
    listenedChannel?.listen(listener);
  }
  function readyChannel(): BrowserChannel | null {
    listenTo(channel());
    return listenedChannel?.ready() ? listenedChannel : null;
  }

  function sendNow(event: BrowserInputEvent): boolean {
    if (!readyChannel()?.send([event])) return false;
    pressedAt = pressedPointAfter(pressedAt, [event]);
    return true;
  }
  async function postBatch(events: Events): Promise<Reply> {
    // If the server doesn't answer, the press may have arrived and the release may not, so the button counts
    // as down.
    const presses = events.filter(({ t }) => t === 'down');
    pressedAt = pressedPointAfter(pressedAt, presses);
    const reply = await post(events);
    if (!isRefused(reply)) pressedAt = pressedPointAfter(pressedAt, events);
    return reply;
  }

  /**
   * `send` resolves to undefined if there was nothing to send. `failureKind` is called on failure, because input may
   * have been added until then.
   */
  async function request(
    failureKind: () => BrowserFailure,
    send: () => Promise<Reply | undefined>,
  ): Promise<void> {
    pendingRequests += 1;
    try {
      await queueRequest(async () => {
        const reply = await send();
        if (!isOpen || reply === undefined) return;
        if (reply) onState(reply);
        if (isRefused(reply)) throw new Error('Browser command not accepted');
      });
    } catch (error) {
      if (isOpen) onFailure(failureKind());
      throw error;
    } finally {
      pendingRequests -= 1;
    }
  }

  /** After a failed request, waiting text would go into the wrong field. Drops text up to the next tap. */
  function dropTyping(events: BrowserInputEvent[]) {
    const touch = events.findIndex(isTouch);
    const beforeTouch = events.splice(0, touch < 0 ? events.length : touch);
    events.unshift(...beforeTouch.filter((event) => !isTyping(event)));
  }
  function openBatch(): BrowserInputEvent[] {
    const events: BrowserInputEvent[] = [];
    batch = events;
    const failureKind = () => failureOf(events);
    request(failureKind, async () => {
      if (batch === events) batch = null;
      if (!events.length) return undefined;
      const reply = await postBatch(events).catch(() => null);
      if (batch && isRefused(reply) && events.some(changesPage)) dropTyping(batch);
      return reply;
    }).catch(() => {});
    return events;
  }
  function addToBatch(event: BrowserInputEvent) {
    const events = batch && batch.length < MAX_EVENTS ? batch : openBatch();
    const last = events.at(-1);
    const at = event.ms ?? inputClock();
    // Moves are merged, but a drag keeps one per interval, so that its path isn't lost.
    const isDragPoint =
      drag !== null && event.t === 'move' && (last?.t !== 'move' || at - lastMoveAt >= DRAG_MOVE_MS);
    if (isDragPoint) lastMoveAt = at;
    const merged = isDragPoint ? null : mergeInput(last, event);
    if (merged) events.pop();
    events.push(merged ?? event);
  }

  function flush() {
    cancelFrame?.();
    cancelFrame = null;
    const event = nextFrameEvent;
    nextFrameEvent = null;
    if (event && !sendNow(event)) addToBatch(event);
  }
  function sendWithNextFrame(event: BrowserInputEvent) {
    const merged = mergeInput(nextFrameEvent ?? undefined, event);
    if (!merged) flush();
    nextFrameEvent = merged ?? event;
    cancelFrame ??= nextFrame(flush);
  }

  return {
    /** `more` holds details that only the WebSocket accepts, such as when a click began and how long it lasted. */
    input(event: BrowserInputEvent, more: { ms?: number; hold?: number } = {}) {
      if (!isOpen) return;
      const previousDrag = drag;
      const mayUseSocket = previousDrag ? previousDrag.route === 'socket' : pendingRequests === 0;
      const route = readyChannel() && mayUseSocket ? 'socket' : 'request';
      const at = more.ms ?? event.ms ?? inputClock();
      // Times within a drag must not go backwards.
      const ms = previousDrag?.route === 'socket' ? Math.max(at, previousDrag.at) : at;
      const isDragging =
        event.t === 'down' || (previousDrag !== null && event.t !== 'up' && event.t !== 'click');
      drag = isDragging ? { route, at: ms } : null;

      const timed = { ...event, ...more, ms };
      const mayWait = event.t === 'wheel' || (event.t === 'move' && !isDragging);
      if (route === 'socket' && mayWait) return sendWithNextFrame(timed);
      flush();
      if (route === 'socket' && sendNow(timed)) return;
      if (drag) drag.route = 'request';
      addToBatch(event);
    },

    async run(command: () => Promise<Reply>): Promise<void> {
      if (!isOpen) return;
      flush();
      batch = null;
      const current = readyChannel();
      const failureKind = () => 'command' as const;
      await request(failureKind, async () => {
        await current?.drained();
        return isOpen ? command() : null;
      });
    },

    /**
     * Stops input and callbacks. Resolves once everything was sent and the mouse button is up; only then may
     * the assistant get control.
     */
    async dispose(): Promise<void> {
      if (!isOpen) return;
      isOpen = false;
      cancelFrame?.();
      const releaseEvent = (at: PagePoint) => ({ t: 'up', ...at, ms: inputClock() }) as const;
      if (pressedAt) sendNow(releaseEvent(pressedAt));
      listenTo(null);
      await queueRequest(async () => {
        if (pressedAt) await post([releaseEvent(pressedAt)]);
      }).catch(() => {});
    },
  };
}
