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

/** One after another, each conversation receives a piece. */
function piecesMs(ids: readonly string[], pieces = PIECES): number {
  const started = performance.now();
  for (let piece = 0; piece < pieces; piece += 1) {
    const id = ids[piece % ids.length] ?? '';
    const revision = (revisions.get(id) ?? 0) + 1;
    revisions.set(id, revision);
    applyConversationStreamEvent(id, { type: 'message', content: PIECE, revision });
  }
  return performance.now() - started;
}

const uuids = Array.from({ length: 200 }, () => crypto.randomUUID());

function ratio(ours: () => number, plain: () => number): number {
  let [least, base] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  for (let round = 0; round < ROUNDS; round += 1) {
    base = Math.min(base, plain());
    least = Math.min(least, ours());
  }
  return least / base;
}

function amongMany(): number {
  const one = uuids.slice(0, 1);
  const alone = () => {
    start(uuids[0] ?? '');
    return piecesMs(one);
  };
  // First alone, before there are others.
  let base = Number.POSITIVE_INFINITY;
  for (let round = 0; round < ROUNDS; round += 1) base = Math.min(base, alone());
  return ratio(
    () => {
      for (const id of uuids) start(id);
      return piecesMs(uuids);
    },
    () => base,
  );
}

function atItsEnd(): number {
  const [id = ''] = uuids;
  const after = (length: number) => () => {
    start(id, 'x'.repeat(length));
    return piecesMs([id], 2000);
  };
  return ratio(after(180_000), after(0));
}

function noticesPerPiece(): number {
  const [id = ''] = uuids;
  start(id);
  let notices = 0;
  const leave = subscribeChatActivity(() => {
    notices += 1;
  });
  piecesMs([id], 100);
  leave();
  if (getChatActivitySnapshot().activities.get(id)?.partialText.length !== 1000) return Number.NaN;
  return notices / 100;
}

const benches: Bench[] = [
  { name: 'notices for each piece of a reply', limit: 1, run: noticesPerPiece },
  { name: 'a piece of a reply, with 200 running conversations against 1', limit: 1.5, run: amongMany },
  { name: 'a piece at the end of 200,000 characters, against the start', limit: 1.5, run: atItsEnd },
];

export default benches;
