/*
 * Compares building the addresses of 1,000 pictures a second time with building them the first
 * time after a change of the access token. The fastest of 15 rounds counts for each side.
 */
import type { Bench } from '../scripts/bench';
import { mediaUrl } from '../src/api/addresses/mediaAddresses';
import { session } from '../src/api/session/session';

const PICTURES = 1000;
const ROUNDS = 15;

const pictures = Array.from({ length: PICTURES }, (_, index) => `/api/rooms/r/attachments/${index}?as=thumb`);

function drawMs(): number {
  const started = performance.now();
  for (const picture of pictures) mediaUrl(picture);
  return performance.now() - started;
}

async function ratio(): Promise<number> {
  let [again, first] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  for (let round = 0; round < ROUNDS; round += 1) {
    // A new token in each round makes the next pass a first one again; the pass after it runs with
    // the same token.
    await session.setTokens(`token ${round}`, 'refresh');
    first = Math.min(first, drawMs());
    again = Math.min(again, drawMs());
  }
  return again / first;
}

const benches: Bench[] = [
  { name: 'addresses of pictures drawn again, against the first time', limit: 0.2, run: ratio },
];

export default benches;
