/*
 * Compares the decoder of room events with a bare event stream parser on the same 20 MB of text,
 * cut into pieces of several sizes. The fastest of five rounds counts for each side.
 */
import { createParser } from 'eventsource-parser';
import type { Bench } from '../scripts/bench';
import { createRoomEventDecoder } from '../src/api/endpoints/people/roomEventDecoder';

const STREAM_LENGTH = 20 * 1024 * 1024;
const ROUNDS = 5;

const message = { type: 'message', message: { id: 'm', user_id: 'u', content: 'word '.repeat(400) } };
const event = `data: ${JSON.stringify(message)}\n\n`;
/**
 * Rounded up to whole events, so that the stream never ends in the middle of one.
 */
const stream = event.repeat(Math.ceil(STREAM_LENGTH / event.length));

function feedMs(feed: (piece: string) => void, size: number): number {
  const started = performance.now();
  // Pieces are cut without regard to events, so one may end inside a line; with a size of 16 there
  // are more than 1.3 million.
  for (let start = 0; start < stream.length; start += size) feed(stream.slice(start, start + size));
  return performance.now() - started;
}

/** Both sides parse each event, so that only our own work differs. */
function ratio(size: number): number {
  let [ours, plain] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  for (let round = 0; round < ROUNDS; round += 1) {
    // A new parser and a new decoder in each round start without anything left from the round
    // before.
    plain = Math.min(plain, feedMs(createParser({ onEvent: ({ data }) => JSON.parse(data) }).feed, size));
    ours = Math.min(
      ours,
      feedMs(
        createRoomEventDecoder(() => {}),
        size,
      ),
    );
  }
  return ours / plain;
}

const benches: Bench[] = [16, 1000, 64 * 1024].map((size) => ({
  name: `20 MB of room events in pieces of ${size}, against the parser alone`,
  limit: 1.3,
  run: () => ratio(size),
}));

export default benches;
