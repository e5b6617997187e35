import { createParser } from 'eventsource-parser';
import { type RoomEvent, roomEvent } from '@/api/records/room';
import { parseJson } from '@/lib/parseJson';

/** Takes the text of a stream in pieces of any size, and gives each event on as soon as it is whole. */
export function createRoomEventDecoder(onEvent: (event: RoomEvent) => void): (piece: string) => void {
  const parser = createParser({
    onEvent({ data }) {
      const event = roomEvent(parseJson(data));
      if (event) onEvent(event);
    },
  });
  return parser.feed;
}
