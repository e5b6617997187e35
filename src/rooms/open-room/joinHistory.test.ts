import { type HistoryRange, joinHistory } from './joinHistory';

const stretch = (...ids: string[]): HistoryRange => ({
  messages: ids.map((id) => ({ id, at: '2026-03-01T10:00:00Z' })),
  has_more: true,
  before_cursor: ids[0],
});

test('messages of one moment that the server gives in another order are there once', () => {
  const joined = joinHistory(stretch('a', 'b', 'd', 'c', 'e'), stretch('c', 'd', 'e', 'f'));
  expect(joined.messages.map(({ id }) => id)).toEqual(['a', 'b', 'c', 'd', 'e', 'f']);
});
