import type { ChatRow } from '@/conversations/transcript/chatRow';
import { placeVoiceRows } from './voiceRows';

const row = (id: string, minute?: number): ChatRow => ({
  id,
  role: 'user',
  at: minute === undefined ? undefined : `2026-05-01T10:${String(minute).padStart(2, '0')}:00Z`,
});

test.each([
  ['by its time, after what was written then', [row('voice-1', 5)], 'a b voice-1 c'],
  ['never before what was said earlier', [row('voice-1', 9), row('voice-2', 1)], 'a b c voice-1 voice-2'],
  ['at the end without a time', [row('voice-1')], 'a b c voice-1'],
])('what was said stands %s', (_, spoken, order) => {
  const items = placeVoiceRows([row('a', 1), row('b', 5), row('c', 7)], spoken);
  expect(items.map(({ id }) => id).join(' ')).toBe(order);
});
