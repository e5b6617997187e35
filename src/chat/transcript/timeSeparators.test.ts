import type { ChatRow } from '@/conversations/transcript/chatRow';
import { timedRows } from './timeSeparators';

const row = (id: string, role: ChatRow['role'], more: Partial<ChatRow> = {}): ChatRow => ({
  id,
  role,
  ...more,
});

test('a reply that is split by steered messages has one time, and those messages have none', () => {
  const items = [
    row('u1', 'user'),
    row('r::0', 'assistant', { segmentOf: 'r' }),
    row('u2', 'user'),
    row('r', 'assistant', { steers: [{ client_message_id: 'u2', text_offset: 3 }] }),
    row('u3', 'user', { steerWaiting: true }),
    row('u4', 'user'),
  ];
  expect(timedRows(items).map(({ id }) => id)).toEqual(['u1', 'r::0', 'u4']);
});
