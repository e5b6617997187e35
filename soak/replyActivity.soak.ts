/*
 * Plays three replies in a row into the activity store, with pieces that come twice, late or not
 * at all, and checks the text after each step. `turnOf` prepares a reply both as stream pieces and
 * as snapshots of a given revision, and `play` mixes the two at random. `trial` then ends the
 * reply and makes sure that stragglers change nothing. The store is shared module state, so each
 * trial resets it first.
 */
import assert from 'node:assert';
import type { Soak } from '../scripts/soak';
import { activityOf, activityStore, NO_ACTIVITIES } from '../src/conversations/activity/activityStore';
import { recordConversationUserMessage } from '../src/conversations/activity/localSends';
import {
  finishConversationActivity,
  settleConversationActivity,
} from '../src/conversations/activity/replyEnds';
import { applyConversationStreamEvent } from '../src/conversations/activity/replyEvents';
import { startConversationActivity } from '../src/conversations/activity/replyStates';
import type { StreamEvent } from '../src/conversations/reply/streamEvents';
import { randomNumbers } from '../test/randomNumbers';

const CHAT = 'c1';
const PIECES = 30;

function turnOf(name: string) {
  const text = (count: number) => Array.from({ length: count }, (_, index) => `${name}${index} `).join('');
  const pieces = Array.from(
    { length: PIECES },
    (_, index): StreamEvent => ({
      type: 'message',
      content: `${name}${index} `,
      revision: index + 1,
    }),
  );
  // A snapshot at revision n holds the first n pieces. For `a1`, revision 2 gives `a10 a11 `, the
  // same as the pieces with revisions 1 and 2.
  const stateAt = (revision: number) => ({
    session_id: `session-${name}`,
    revision,
    root_user_message_id: name,
    last_user_message: { id: name },
    partial_content: text(revision),
  });
  return { name, sessionId: `session-${name}`, pieces, stateAt, text: text(PIECES) };
}
type Turn = ReturnType<typeof turnOf>;

const piece = (turn: Turn, index: number) => {
  const event = turn.pieces[index];
  // An index without a piece, such as -1, sends nothing.
  if (event) applyConversationStreamEvent(CHAT, event, {}, turn.sessionId);
};

/** The reply arrives over two streams, each of which repeats itself and pauses; a snapshot fills the gaps. */
function play(turn: Turn, previous: Turn | null, random: (below: number) => number) {
  recordConversationUserMessage(CHAT, { id: turn.name, content: turn.name });
  startConversationActivity(CHAT, turn.stateAt(0));
  let shown = 0;
  while (shown < PIECES) {
    const what = random(10);
    if (what < 5) {
      piece(turn, shown);
      shown += 1;
    } else if (what < 7) {
      // Repeats a piece that is already shown, or draws -1 and sends nothing.
      piece(turn, random(shown + 1) - 1);
    } else if (what === 7) {
      startConversationActivity(CHAT, turn.stateAt(random(shown + 1)));
    } else if (what === 8) {
      // Skips up to four pieces, whose text comes with the snapshot alone: from 10, a draw of 3
      // leads to 13.
      shown = Math.min(PIECES, shown + random(5));
      startConversationActivity(CHAT, turn.stateAt(shown));
    } else if (previous) {
      // A straggler of the reply before carries its own session id and must not reach the new
      // text.
      piece(previous, random(PIECES));
    }
    // Holds after each draw: the text is neither doubled by a repeat nor set back by an older
    // snapshot.
    assert.equal(activityOf(CHAT)?.reply.text, turn.stateAt(shown).partial_content);
  }
}

const soak: Soak = {
  name: 'replies that come twice, late and with gaps',
  trials: 500,
  async trial(seed) {
    const random = randomNumbers(seed);
    activityStore.set(NO_ACTIVITIES);
    let previous: Turn | null = null;
    for (const name of [`a${seed}`, `b${seed}`, `c${seed}`]) {
      const turn = turnOf(name);
      play(turn, previous, random);
      assert.equal(
        finishConversationActivity(CHAT, turn.sessionId, turn.stateAt(PIECES))?.reply.text,
        turn.text,
      );
      if (random(2)) settleConversationActivity(CHAT);
      const ended = activityOf(CHAT);
      piece(turn, random(PIECES));
      startConversationActivity(CHAT, turn.stateAt(random(PIECES)));
      // Objects are compared by identity here, so a late piece or an old snapshot may not even
      // replace the ended activity with an equal one.
      assert.equal(activityOf(CHAT), ended);
      previous = turn;
    }
  },
};

export default soak;
