import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import { nextFrame } from '@/lib/nextFrame';
import { createQueue } from '@/lib/queue';
import type { BrowserChannel } from './browserChannel';
import { inputClock } from './inputClock';
import {
  type BrowserInputEvent,
  changesPage,
  DRAG_MOVE_MS,
  heldAfter,
  mergedInput,
  type PagePoint,
} from './inputEvents';

const MOST_EVENTS = 64;

type Events = readonly BrowserInputEvent[];
type Reply = BrowserState | null;

/** "input": taps or text failed, and some of them may have arrived. */
export type BrowserFailure = 'input' | 'scroll' | 'command';

type BrowserControlOptions = {
  post: (events: Events) => Promise<Reply>;
  channel: () => BrowserChannel | null;
  onState: (state: BrowserState) => void;
  onFailure: (what: BrowserFailure) => void;
};

const isRefused = (reply: Reply) => !reply?.active || reply.accepted === false || Boolean(reply.error);

const isTouch = ({ t }: BrowserInputEvent) => t === 'click' || t === 'down';
const isLetter = ({ t }: BrowserInputEvent) => t === 'text' || t === 'key';
const failureOf = (events: Events): BrowserFailure =>
  events.some((event) => isTouch(event) || isLetter(event)) ? 'input' : 'scroll';

/**
 * Sends input and commands to the cloud browser in order: over the WebSocket while it is ready and no HTTP
 * request is pending, or else by HTTP requests.
 */
export function createBrowserControl({ post, channel, onState, onFailure }: BrowserControlOptions) {
  let isLive = true;
  const inTurn = createQueue();
  let requests = 0;
  /** Input for a request that hasn't been sent yet. Further input is added here. */
  let batch: BrowserInputEvent[] | null = null;
  let keptMoveAt = 0;
  /**
   * Set while the mouse button is down. All events of a drag are sent the same way; `at` is the time of the
   * last one.
   */
  let drag: { way: 'socket' | 'request'; at: number } | null = null;
  let waiting: BrowserInputEvent | null = null;
  let endWait: (() => void) | null = null;
  /** Last known position of the mouse while its button is down; null while the button is up. */
  let held: PagePoint | null = null;
  let listened: BrowserChannel | null = null;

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
    if (next === listened) return;
    listened?.listen(null);
    listened = next;
    listened?.listen(listener);
  }
  function readyChannel(): BrowserChannel | null {
    listenTo(channel());
    return listened?.ready() ? listened : null;
  }

  function sendNow(event: BrowserInputEvent): boolean {
    if (!readyChannel()?.send([event])) return false;
    held = heldAfter(held, [event]);
    return true;
  }
  async function postBatch(events: Events): Promise<Reply> {
    // If the server doesn't answer, the press may have arrived and the release may not, so the button counts
    // as down.
    const presses = events.filter(({ t }) => t === 'down');
    held = heldAfter(held, presses);
    const reply = await post(events);
    if (!isRefused(reply)) held = heldAfter(held, events);
    return reply;
  }

  async function request(what: () => BrowserFailure, work: () => Promise<Reply | undefined>): Promise<void> {
    requests += 1;
    try {
      await inTurn(async () => {
        const reply = await work();
        if (!isLive || reply === undefined) return;
        if (reply) onState(reply);
        if (isRefused(reply)) throw new Error('Browser command not accepted');
      });
    } catch (error) {
      if (isLive) onFailure(what());
      throw error;
    } finally {
      requests -= 1;
    }
  }

  /** After a failed request, waiting text would go into the wrong field. Drops text up to the next tap. */
  function dropLetters(events: BrowserInputEvent[]) {
    const touch = events.findIndex(isTouch);
    const before = events.splice(0, touch < 0 ? events.length : touch);
    events.unshift(...before.filter((event) => !isLetter(event)));
  }
  function openBatch(): BrowserInputEvent[] {
    const events: BrowserInputEvent[] = [];
    batch = events;
    const what = () => failureOf(events);
    request(what, async () => {
      if (batch === events) batch = null;
      if (!events.length) return undefined;
      const reply = await postBatch(events).catch(() => null);
      if (batch && isRefused(reply) && events.some(changesPage)) dropLetters(batch);
      return reply;
    }).catch(() => {});
    return events;
  }
  function addToBatch(event: BrowserInputEvent) {
    const events = batch && batch.length < MOST_EVENTS ? batch : openBatch();
    const last = events.at(-1);
    const at = event.ms ?? inputClock();
    const isPartOfWay =
      drag !== null && event.t === 'move' && (last?.t !== 'move' || at - keptMoveAt >= DRAG_MOVE_MS);
    if (isPartOfWay) keptMoveAt = at;
    const both = isPartOfWay ? null : mergedInput(last, event);
    if (both) events.pop();
    events.push(both ?? event);
  }

  function flush() {
    endWait?.();
    endWait = null;
    const event = waiting;
    waiting = null;
    if (event && !sendNow(event)) addToBatch(event);
  }
  function sendWithNextFrame(event: BrowserInputEvent) {
    const both = mergedInput(waiting ?? undefined, event);
    if (!both) flush();
    waiting = both ?? event;
    endWait ??= nextFrame(flush);
  }

  return {
    /** `more` holds details that only the WebSocket accepts, such as when a click began and how long it lasted. */
    input(event: BrowserInputEvent, more: { ms?: number; hold?: number } = {}) {
      if (!isLive) return;
      const before = drag;
      const mayBeFast = before ? before.way === 'socket' : requests === 0;
      const way = readyChannel() && mayBeFast ? 'socket' : 'request';
      const at = more.ms ?? event.ms ?? inputClock();
      const ms = before?.way === 'socket' ? Math.max(at, before.at) : at;
      const isDragging = event.t === 'down' || (before !== null && event.t !== 'up' && event.t !== 'click');
      drag = isDragging ? { way, at: ms } : null;

      const timed = { ...event, ...more, ms };
      const mayWait = event.t === 'wheel' || (event.t === 'move' && !isDragging);
      if (way === 'socket' && mayWait) return sendWithNextFrame(timed);
      flush();
      if (way === 'socket' && sendNow(timed)) return;
      if (drag) drag.way = 'request';
      addToBatch(event);
    },

    async run(command: () => Promise<Reply>): Promise<void> {
      if (!isLive) return;
      flush();
      batch = null;
      const current = readyChannel();
      const what = () => 'command' as const;
      await request(what, async () => {
        await current?.drained();
        return isLive ? command() : null;
      });
    },

    /**
     * Stops input and callbacks. Resolves once everything was sent and the mouse button is up; only then may
     * the assistant get control.
     */
    async dispose(): Promise<void> {
      if (!isLive) return;
      isLive = false;
      endWait?.();
      const lift = (at: PagePoint) => ({ t: 'up', ...at, ms: inputClock() }) as const;
      if (held) sendNow(lift(held));
      listenTo(null);
      await inTurn(async () => {
        if (held) await post([lift(held)]);
      }).catch(() => {});
    },
  };
}
