import { createParser } from 'eventsource-parser';
import { type RoomEvent, roomEvent } from '@/api/records/room';

/** Takes the text of a stream in pieces of any size, and gives each event on as soon as it is whole. */
export function createRoomEventDecoder(onEvent: (event: RoomEvent) => void): (piece: string) => void {
  const parser = createParser({
    onEvent({ data }) {
      const event = roomEvent(parsed(data));
      if (event) onEvent(event);
    },
  });
  return parser.feed;
}

function parsed(data: string): unknown {
  try {
    return JSON.parse(data);
  } catch {
    return null;
  }
}
