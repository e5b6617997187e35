/*
 * Checks how steps, saved or live, get their status, id and output text, and which extras of a
 * message become its chips.
 */
import { messageBadges } from '@/conversations/transcript/messageMetadata';
import { historyTools, toolLifecycleStatus, toolRow } from './toolRows';

// Cancellation is decided first, then failure. Either sign of failure is enough: 'failed'
// outweighs `success: true`, and `success: false` outweighs 'completed'.
test.each([
  [{ status: 'failed', success: true }, 'error'],
  [{ status: 'cancelled', success: false }, 'cancelled'],
  [{ status: 'completed', success: false }, 'error'],
  [{ status: 'waiting_user' }, 'unknown'],
  [{}, 'completed'],
])('a step with %j is %s', (step, status) => {
  expect(toolLifecycleStatus(step)).toBe(status);
});

test('the steps saved with a reply', () => {
  // The first step was saved while running, which gives 'unknown' even though it is also marked as
  // cancelled. Its parent 0 is a real id and becomes '0', while an empty parent is left out.
  const saved = [
    { name: 'search', status: 'running', cancelled: true, output: null, parent_id: 0, state: [] },
    5,
    { name: '' },
    {
      public_name: 'browse',
      name: 'browser',
      output: { a: 1 },
      text_offset: 3,
      detailsDeferred: true,
      parent_id: '',
    },
  ];
  // The number in a made-up id counts the rows kept so far, not the position: 'browse' is the
  // fourth entry but gets 1, because two entries before it were skipped.
  expect(historyTools(saved)).toEqual([
    { id: 'search-0', name: 'search', status: 'unknown', output: '', parent_id: '0' },
    {
      id: 'browse-1',
      name: 'browse',
      status: 'completed',
      output: '{"a":1}',
      text_offset: 3,
      detailsDeferred: true,
    },
  ]);
  for (const none of [[], [5], 'x', undefined]) expect(historyTools(none)).toBeUndefined();
});

test('a live step without an id goes by its call, or its name', () => {
  expect([{ call_id: 7 }, { name: 'search' }, {}].map((step) => toolRow(step)?.id)).toEqual([
    '7',
    'search',
    undefined,
  ]);
});

// An empty text is dropped, but an empty list of bots stays.
test.each([
  [{ scenario: 'text', skill: '', mentions: 'x' }, {}],
  [
    { scenario: 'video', mention_bots: [], other: 1 },
    { scenario: 'video', mention_bots: [] },
  ],
  [null, {}],
])('the chips of a message with %j', (extras, badges) => {
  expect(messageBadges(extras)).toEqual(badges);
});
