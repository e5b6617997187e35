/*
 * Feeds one stream of server-sent events to the decoder in pieces of several sizes and expects the
 * same events each time, wherever the cuts fall.
 */
import type { RoomEvent } from '@/api/records/room';
import { createRoomEventDecoder } from './roomEventDecoder';

// Size 1 cuts between every \r and \n, and 1000 delivers the whole text at once.
test.each([1, 2, 7, 1000])('events in pieces of %i characters', (size) => {
  const text = [
    ': hello',
    'event: message\r\ndata:{"type":"message",\r\ndata: "message":{"id":7,"content":"你好"}}\r\n',
    'data: {"type":7}\n',
    'data: no json\n',
    'data: {"type":"relation_changed","can_send":false}\n',
    'data: {"type":"unfinished"}',
  ].join('\n');

  const events: RoomEvent[] = [];
  const feed = createRoomEventDecoder((event) => events.push(event));
  for (let start = 0; start < text.length; start += size) feed(text.slice(start, start + size));

  // The numeric id 7 becomes a string. The numeric type, the broken JSON and the event without a
  // closing blank line are dropped silently.
  expect(events).toEqual([
    { type: 'message', message: { id: '7', content: '你好' } },
    { type: 'relation_changed', can_send: false },
  ]);
});
