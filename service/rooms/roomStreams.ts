/*
 * Keeps the open event streams in memory, each with its room and account, and passes events to
 * those of one room. Somebody with two open streams has two entries and receives an event on both.
 */
import type { EventStream } from '../core/eventStream';
import type { Fields } from '../core/http';
import type { Room } from './state';

export function createRoomStreams() {
  const streams = new Map<EventStream, { roomId: string; accountId: string }>();
  return {
    add: (stream: EventStream, roomId: string, accountId: string) =>
      streams.set(stream, { roomId, accountId }),
    remove: (stream: EventStream) => streams.delete(stream),
    // Given an account in only, the event stays with that person's streams, as for hidden
    // messages.
    send(room: Room, event: { type: string } & Fields, only?: string) {
      for (const [stream, { roomId, accountId }] of streams) {
        if (roomId === room.id && (!only || only === accountId)) stream.send({ ...event, room_id: room.id });
      }
    },
    closeAll() {
      for (const stream of [...streams.keys()]) stream.close();
    },
  };
}

export type RoomStreams = ReturnType<typeof createRoomStreams>;
