import { type HistoryRange, joinHistory } from './joinHistory';

const range = (...ids: string[]): HistoryRange => ({
  messages: ids.map((id) => ({ id, at: '2026-03-01T10:00:00Z' })),
  has_more: true,
  before_cursor: ids[0],
});

test('messages of the same time that the server returns in another order are listed once', () => {
  const joined = joinHistory(range('a', 'b', 'd', 'c', 'e'), range('c', 'd', 'e', 'f'));
  expect(joined.messages.map(({ id }) => id)).toEqual(['a', 'b', 'c', 'd', 'e', 'f']);
});
