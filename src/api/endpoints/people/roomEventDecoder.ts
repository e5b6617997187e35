/*
 * Turns pieces of a server-sent event stream, cut anywhere, into room events; the parser keeps
 * unfinished lines between calls, so each connection needs its own decoder.
 */
import { createParser } from 'eventsource-parser';
import { type RoomEvent, roomEvent } from '@/api/records/room';
import { parseJson } from '@/lib/parseJson';

export function createRoomEventDecoder(onEvent: (event: RoomEvent) => void): (piece: string) => void {
  const parser = createParser({
    onEvent({ data }) {
      const event = roomEvent(parseJson(data));
      if (event) onEvent(event);
    },
  });
  return parser.feed;
}
