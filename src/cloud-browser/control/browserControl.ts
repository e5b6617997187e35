import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import { nextFrame } from '@/lib/nextFrame';
import { createQueue } from '@/lib/queue';
import type { BrowserChannel } from './browserChannel';
import { inputClock } from './inputClock';
import {
  type BrowserInputEvent,
  DRAG_MOVE_MS,
  hasEffect,
  heldAfter,
  joinedInput,
  type PagePoint,
} from './inputEvents';

const MOST_EVENTS = 64;

type Events = readonly BrowserInputEvent[];
type Reply = BrowserState | null;

/** What did not come about. "input": touches or letters, of which nobody knows how many have arrived. */
export type BrowserFailure = 'input' | 'scroll' | 'command';

type BrowserControlOptions = {
  /** Sends input by a request. */
  post: (events: Events) => Promise<Reply>;
  /** The socket of this moment. */
  channel: () => BrowserChannel | null;
  /** Told whatever comes back, also of refused input. */
  onState: (state: BrowserState) => void;
  onFailure: (what: BrowserFailure) => void;
};

const isRefused = (reply: Reply) => !reply?.active || reply.accepted === false || Boolean(reply.error);

const isTouch = ({ t }: BrowserInputEvent) => t === 'click' || t === 'down';
const isLetter = ({ t }: BrowserInputEvent) => t === 'text' || t === 'key';
const failureOf = (events: Events): BrowserFailure =>
  events.some((event) => isTouch(event) || isLetter(event)) ? 'input' : 'scroll';

/**
 * Brings input and commands to the cloud browser in the order given: over the socket while it is ready and nothing
 * waits for a request, else by requests.
 */
export function createBrowserControl({ post, channel, onState, onFailure }: BrowserControlOptions) {
  let isLive = true;
  const inTurn = createQueue();
  /** Those that wait or run. */
  let requests = 0;
  /** The newest one, while its turn has not come. */
  let batch: BrowserInputEvent[] | null = null;
  let keptMoveAt = 0;
  /** From the button going down until it comes up. It keeps to its way; `at` is the last time given to an event. */
  let drag: { way: 'socket' | 'request'; at: number } | null = null;
  /** A hovering pointer or a turn of the wheel, until the next frame. */
  let waiting: BrowserInputEvent | null = null;
  let endWait: (() => void) | null = null;
  /** Where the button is down on the page, as far as is known. */
  let held: PagePoint | null = null;
  let heard: BrowserChannel | null = null;

  const listener = {
    onState(state: BrowserState, events: Events) {
      onState(state);
      if (isRefused(state)) onFailure(failureOf(events));
    },
    onLost(events: Events) {
      if (events.some(hasEffect)) onFailure(failureOf(events));
    },
  };
  function hear(next: BrowserChannel | null) {
    if (next === heard) return;
    heard?.listen(null);
    heard = next;
    heard?.listen(listener);
  }
  function readyChannel(): BrowserChannel | null {
    hear(channel());
    return heard?.ready() ? heard : null;
  }

  function sendNow(event: BrowserInputEvent): boolean {
    if (!readyChannel()?.send([event])) return false;
    held = heldAfter(held, [event]);
    return true;
  }
  async function postBatch(events: Events): Promise<Reply> {
    // The button may go down there though no answer comes. That it came up has to be sure.
    const presses = events.filter(({ t }) => t === 'down');
    held = heldAfter(held, presses);
    const reply = await post(events);
    if (!isRefused(reply)) held = heldAfter(held, events);
    return reply;
  }

  /** `work` gives nothing when there was nothing to send. */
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

  /** Something may not have arrived: the letters that wait would stand elsewhere, up to the next touch. */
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
      if (batch && isRefused(reply) && events.some(hasEffect)) dropLetters(batch);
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
    const both = isPartOfWay ? null : joinedInput(last, event);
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
    const both = joinedInput(waiting ?? undefined, event);
    if (!both) flush();
    waiting = both ?? event;
    endWait ??= nextFrame(flush);
  }

  return {
    /** `more`: what only the socket takes, as the time of a click and how long the finger was down. */
    input(event: BrowserInputEvent, more: { ms?: number; hold?: number } = {}) {
      if (!isLive) return;
      const before = drag;
      const mayBeFast = before ? before.way === 'socket' : requests === 0;
      const way = readyChannel() && mayBeFast ? 'socket' : 'request';
      const at = more.ms ?? event.ms ?? inputClock();
      // Within a drag, time never goes back.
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

    /** Runs a command after all input that was given before it. */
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
     * Takes nothing more, and tells nothing. Resolves when all that was given has gone out and no button is down on the
     * page: give it back only then.
     */
    async dispose(): Promise<void> {
      if (!isLive) return;
      isLive = false;
      endWait?.();
      const lift = (at: PagePoint) => ({ t: 'up', ...at, ms: inputClock() }) as const;
      if (held) sendNow(lift(held));
      hear(null);
      await inTurn(async () => {
        if (held) await post([lift(held)]);
      }).catch(() => {});
    },
  };
}
