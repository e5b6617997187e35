/*
 * Sends hand-made records through `handleEnvelope` and checks both the outcome it returns and the
 * reply state that is left behind. Before each test the modules are loaded again and conversation
 * 'c' runs session 's' at revision 5 with the text 'So', so 6 is the one revision that follows
 * without a gap. Ending the feed afterwards stops its timers.
 */
import { faultsOf } from '@test/faultsOf';
import { type FeedModules, loadFeed } from '@test/feedModules';
import { recordingServer } from '@test/recordingServer';

recordingServer();
let app: FeedModules;

beforeEach(async () => {
  app = await loadFeed();
  app.startConversationActivity('c', { session_id: 's', revision: 5, partial_content: 'So' });
});
afterEach(() => app.feed.end());

/**
 * Given fields replace the defaults as a whole, so a test that passes `event` drops the default '
 * far'. There is no default revision.
 */
const event = (fields: object) => ({
  type: 'stream_event',
  id: '1',
  conversation_id: 'c',
  session_id: 's',
  event: { type: 'message', content: ' far' },
  ...fields,
});

test.each([
  ['the next event', event({ revision: 6 }), 'handled', 'So far'],
  ['an event that comes twice', event({ revision: 5 }), 'handled', 'So'],
  ['a gap', event({ revision: 7 }), 'gap', 'So'],
  ['an event that was cut', event({ revision: 6, event: { type: 'message', truncated: true } }), 'gap', 'So'],
  ['a call to ask again', event({ revision: 6, resync_required: true }), 'gap', 'So'],
  ['an event of no conversation', event({ conversation_id: null }), 'unreadable', 'So'],
  ['an unknown record', { type: 'weather' }, 'handled', 'So'],
])('%s', (_, envelope, outcome, text) => {
  expect(app.handleEnvelope(app.feed, envelope).kind).toBe(outcome);
  expect(app.activityOf('c')?.reply.text).toBe(text);
});

// These events add no text, yet they must move the stored revision to 6. Otherwise 7 would look
// like a gap after 5. The jump from 7 to 9 shows that the check still works afterwards.
test.each([
  ['thinking that is not shown', { type: 'thinking', content: 'Hm' }, 'So far'],
  ['the turn of the next bot', { type: 'bot_turn_start', bot: { id: 'b' } }, ' far'],
])('%s leaves no gap before the next event', (_, silent, text) => {
  app.handleEnvelope(app.feed, event({ revision: 6, event: silent }));
  expect(app.handleEnvelope(app.feed, event({ revision: 7 })).kind).toBe('handled');
  expect(app.activityOf('c')?.reply.text).toBe(text);
  expect(app.handleEnvelope(app.feed, event({ revision: 9 })).kind).toBe('gap');
});

// While a reply runs, revision 8 after 5 would be a gap. For a stopped reply nothing may be
// fetched again, and the phase must stay idle.
test('late events of a stopped reply are ignored', () => {
  app.markConversationLocallyStopped('c');
  expect(app.handleEnvelope(app.feed, event({ revision: 8 })).kind).toBe('handled');
  expect(app.activityOf('c')?.phase).toBe('idle');
});

test.each([
  ['the same session', 's', 'settling'],
  ['another session', 'older', 'streaming'],
])('the end of %s while it settles', (_, session_id, phase) => {
  app.handleEnvelope(
    app.feed,
    event({ session_id, phase: 'settling', revision: 6, event: { type: 'done' } }),
  );
  expect(app.activityOf('c')?.phase).toBe(phase);
});

// The subscriber throws as soon as 'bad' has an activity. The snapshot must still return its
// position and show 'good', while the error is reported.
test("an unreadable reply in a snapshot doesn't hide the others", async () => {
  const leave = app.subscribeChatActivity(() => {
    if (app.activityOf('bad')) throw new Error('Drawn by a broken screen');
  });
  const stream = (conversation_id: string) => ({
    conversation_id,
    session_id: `s-${conversation_id}`,
    partial_content: 'Running',
  });
  const streams = [stream('good'), stream('bad')];
  const faults = await faultsOf(() =>
    expect(app.handleEnvelope(app.feed, { type: 'snapshot', cursor: '9', streams })).toEqual({
      kind: 'handled',
      position: '9',
    }),
  );
  leave();
  expect(app.activityOf('good')).toMatchObject({ phase: 'streaming', reply: { text: 'Running' } });
  expect(faults[0]).toEqual(new Error('Drawn by a broken screen'));
});

test('replies missing in a snapshot end, also if they had already been given up', () => {
  const {
    turnEnded,
  }: typeof import('@/conversations/activity/chatEvents') = require('@/conversations/activity/chatEvents');
  const ended: string[] = [];
  turnEnded.subscribe((conversationId) => ended.push(conversationId));
  // 'c' was running and is missing from the snapshot, whereas 'given up' is known only because the
  // server names it.
  app.handleEnvelope(app.feed, { type: 'snapshot', streams: [], reconcile_conversation_ids: ['given up'] });
  expect(ended).toEqual(['c', 'given up']);
});
