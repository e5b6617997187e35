/*
 * Measures what a piece of a streamed reply costs the activity store: in notices to subscribers,
 * with many conversations running, and at the end of a long text. Each conversation has its own
 * revision count, which starting it sets back to 0 and each piece raises by one. A start always
 * comes before the pieces and lies outside their time.
 */
import type { Bench } from '../scripts/bench';
import { getChatActivitySnapshot, subscribeChatActivity } from '../src/conversations/activity/activityStore';
import { applyConversationStreamEvent } from '../src/conversations/activity/replyEvents';
import { startConversationActivity } from '../src/conversations/activity/replyStates';

const PIECES = 20_000;
const ROUNDS = 15;
const PIECE = 'ten chars ';

const revisions = new Map<string, number>();

function start(id: string, partial_content = '') {
  revisions.set(id, 0);
  startConversationActivity(id, { session_id: `s-${id}-${Math.random()}`, revision: 0, partial_content });
}

/** Milliseconds for pieces that arrive in turn in each conversation. */
function piecesMs(ids: readonly string[], pieces = PIECES): number {
  const started = performance.now();
  for (let piece = 0; piece < pieces; piece += 1) {
    // Takes the conversations in turn: 20,000 pieces are 100 for each of 200 conversations, or all
    // of them for a single one.
    const id = ids[piece % ids.length] ?? '';
    const revision = (revisions.get(id) ?? 0) + 1;
    revisions.set(id, revision);
    applyConversationStreamEvent(id, { type: 'message', content: PIECE, revision });
  }
  return performance.now() - started;
}

const uuids = Array.from({ length: 200 }, () => crypto.randomUUID());

function leastMs(run: () => number): number {
  return Math.min(...Array.from({ length: ROUNDS }, run));
}

function amongMany(): number {
  const piecesFor = (ids: readonly string[]) =>
    leastMs(() => {
      for (const id of ids) start(id);
      return piecesMs(ids);
    });
  const alone = piecesFor(uuids.slice(0, 1));
  return piecesFor(uuids) / alone;
}

function atItsEnd(): number {
  const [id = ''] = uuids;
  const piecesAfter = (length: number) =>
    leastMs(() => {
      start(id, 'x'.repeat(length));
      // 2,000 pieces of 10 characters add 20,000, so the later run goes from 180,000 to 200,000.
      return piecesMs([id], 2000);
    });
  const atStart = piecesAfter(0);
  return piecesAfter(180_000) / atStart;
}

function noticesPerPiece(): number {
  const [id = ''] = uuids;
  start(id);
  let notices = 0;
  // Subscribed after the start, so that only notices caused by pieces are counted.
  const leave = subscribeChatActivity(() => {
    notices += 1;
  });
  piecesMs([id], 100);
  leave();
  // 100 pieces of 10 characters make 1,000. Without this check, pieces that were ignored would
  // cause no notices and pass as a perfect result.
  if (getChatActivitySnapshot().activities.get(id)?.reply.text.length !== 1000)
    return Number.POSITIVE_INFINITY;
  return notices / 100;
}

const benches: Bench[] = [
  { name: 'notices for each piece of a reply', limit: 1, run: noticesPerPiece },
  { name: 'a piece of a reply, with 200 running conversations against 1', limit: 1.5, run: amongMany },
  { name: 'a piece at the end of 200,000 characters, against the start', limit: 1.5, run: atItsEnd },
];

export default benches;
