/*
 * Feeds 2,000 events of a running reply through the account feed and counts how often the live
 * transcript gets a new list object, set against the 16 ms frames that passed meanwhile. The start
 * event has revision 0 and the pieces count on from 1.
 */
import { QueryClient } from '@tanstack/react-query';
import type { Bench } from '../scripts/bench';
import { session } from '../src/api/session/session';
import { createAccountFeed } from '../src/conversations/feed/accountFeed';
import { handleEnvelope } from '../src/conversations/feed/activityEnvelopes';
import { liveTranscript } from '../src/conversations/transcript/recentChatCaches';

const PIECES = 2000;
const FRAME_MS = 16;

/** Each new list object in the live transcript causes one drawing. */
async function paintingsPerFrame(): Promise<number> {
  await session.setAuth({ id: 'u' }, '', '');
  const feed = createAccountFeed('u', new QueryClient());
  const reply = { conversation_id: 'c', session_id: 's' };
  handleEnvelope(feed, { type: 'stream_started', ...reply, revision: 0, state: {} });
  const startedAt = performance.now();
  let paintings = 0;
  let painted = liveTranscript.get('c');
  for (let revision = 1; revision <= PIECES; revision += 1) {
    const event = { type: 'message', content: 'ten chars ' };
    handleEnvelope(feed, { type: 'stream_event', ...reply, revision, event });
    // Gives the event loop a turn after every ten pieces, so that work put off by the feed can run
    // between them.
    if (revision % 10 === 0) await new Promise(setImmediate);
    const rows = liveTranscript.get('c');
    if (rows !== painted) paintings += 1;
    painted = rows;
  }
  // Rounded up, so that 50 ms count as 4 frames and a very short run never divides by zero.
  const frames = Math.ceil((performance.now() - startedAt) / FRAME_MS);
  feed.end();
  return paintings / frames;
}

const benches: Bench[] = [
  { name: 'paintings of a running reply in a frame', limit: 1, run: paintingsPerFrame },
];

export default benches;
