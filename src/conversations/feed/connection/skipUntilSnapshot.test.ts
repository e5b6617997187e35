/*
 * Passes records to `skipUntilSnapshot` by hand and compares what comes out before, with and after
 * the first snapshot.
 */
import { type FeedRecord, skipUntilSnapshot } from './skipUntilSnapshot';

test('records before the first snapshot are skipped, and only their titles follow it', () => {
  const passed: FeedRecord[] = [];
  const take = skipUntilSnapshot(new Map([['c1', { text: 'Shown ', thinking: '', tools: [] }]]), (record) =>
    passed.push(record),
  );
  const title = (text: string) => ({
    type: 'conversation_title',
    conversation_id: 'c2',
    title: text,
    id: '3',
  });
  take({ type: 'user_message', conversation_id: 'c1' });
  take(title('Old'));
  // Replaces "Old", because one title is kept for each conversation.
  take(title('New'));
  // The offset of 6 is the length of "Shown ", so the two parts join without a gap. "c1" was
  // skipped and is named here too, but is listed once.
  take({
    type: 'snapshot',
    reconcile_conversation_ids: ['c0', 'c1'],
    streams: [{ conversation_id: 'c1', partial_offset: 6, partial_content: 'and more' }],
  });
  // A later snapshot passes unchanged, without the skipped ids.
  take({ type: 'snapshot', reconcile_conversation_ids: [] });

  expect(passed).toEqual([
    {
      type: 'snapshot',
      reconcile_conversation_ids: ['c0', 'c1', 'c2'],
      streams: [{ conversation_id: 'c1', partial_content: 'Shown and more' }],
    },
    // Sent without its position, which lies before the snapshot's.
    { type: 'conversation_title', conversation_id: 'c2', title: 'New' },
    { type: 'snapshot', reconcile_conversation_ids: [] },
  ]);
});
