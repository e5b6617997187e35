import {
  roomMessage,
  roomSnapshot,
  type RoomAttachment as SavedAttachment,
  type RoomMessage as SavedMessage,
  type RoomSnapshot as SavedRoom,
} from '@/api/records/room';
import { isRecord } from '@/lib/isRecord';
import { id, list, member, number, oneOf, type Read, type Reader, record, text } from '@/lib/readers';

const delivery = record(
  {
    ownerId: id,
    roomId: id,
    /** Stays the same when the message is sent again, so that the server delivers it only once. */
    clientId: text,
    /**
     * `waiting`: not sent yet, because the phone was offline. `accepted`: confirmed by the server, but not
     * loaded from it yet.
     */
    status: oneOf('waiting', 'sending', 'accepted', 'failed'),
  },
  {
    errorCode: text,
    /** A recording that hasn't been uploaded yet. */
    voice: record({ uri: text, durationSec: number, transcript: text }, { transcriptId: text }),
  },
);

/** The sending state of an own message. Messages loaded from the server have none. */
export type RoomDelivery = Read<typeof delivery>;

export type RoomAttachment = SavedAttachment & {
  readonly localUri?: string;
};
export type RoomMessage = SavedMessage & { readonly delivery?: RoomDelivery | null };

export const isCard = ({ gift, membership, share }: RoomMessage): boolean =>
  Boolean(gift || membership || share);

export type RoomSnapshot = Omit<SavedRoom, 'messages'> & {
  readonly cacheOwnerId: string;
  readonly messages: readonly RoomMessage[];
};

/** Only friends can write to each other. True until the server says otherwise. */
export const areFriends = ({ can_send }: RoomSnapshot): boolean => can_send !== false;

const deliveryOf = member('delivery', delivery);
const ownerOf = member('cacheOwnerId', id);

const storedMessage: Reader<RoomMessage> = (value) => {
  const message = roomMessage(value);
  const hasDelivery = isRecord(value) && Boolean(value.delivery);
  if (!message || !hasDelivery) return message;
  const storedDelivery = deliveryOf(value);
  return storedDelivery && { ...message, delivery: storedDelivery };
};
const messagesOf = member('messages', list(storedMessage));

export const storedRoom: Reader<RoomSnapshot> = (value) => {
  const room = roomSnapshot(value);
  const cacheOwnerId = ownerOf(value);
  return room && cacheOwnerId ? { ...room, cacheOwnerId, messages: messagesOf(value) ?? [] } : undefined;
};

export const emptyRoom = (cacheOwnerId: string): RoomSnapshot => ({ cacheOwnerId, messages: [] });
