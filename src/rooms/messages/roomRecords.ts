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
    /** Repeated sends carry the same one, and deliver the message once. */
    clientId: text,
    /** `waiting`: written without a network, or after such a message. The server was never asked to take it. */
    status: oneOf('waiting', 'sending', 'accepted', 'failed'),
  },
  {
    /** What the server said last. */
    errorCode: text,
    /** A recording that is not on the server yet. */
    voice: record({ uri: text, durationSec: number, transcript: text }, { transcriptId: text }),
  },
);

/** What is known of an own message until the server gives it back. */
export type RoomDelivery = Read<typeof delivery>;

export type RoomAttachment = SavedAttachment & {
  /** Where the file lies on the device that sends it. */
  readonly localUri?: string;
};
export type RoomMessage = SavedMessage & { readonly delivery?: RoomDelivery | null };

/** Something of the service stands in the place of words. */
export const isCard = ({ gift, membership, share }: RoomMessage): boolean =>
  Boolean(gift || membership || share);

/** A room as it is shown, and as the device keeps it. */
export type RoomSnapshot = Omit<SavedRoom, 'messages'> & {
  readonly cacheOwnerId: string;
  readonly messages: readonly RoomMessage[];
};

/** As far as is known. Others can only read what they have written to each other. */
export const areFriends = ({ can_send }: RoomSnapshot): boolean => can_send !== false;

const deliveryOf = member('delivery', delivery);
const ownerOf = member('cacheOwnerId', id);

const keptMessage: Reader<RoomMessage> = (value) => {
  const message = roomMessage(value);
  const isOwn = isRecord(value) && Boolean(value.delivery);
  if (!message || !isOwn) return message;
  const own = deliveryOf(value);
  return own && { ...message, delivery: own };
};
const messagesOf = member('messages', list(keptMessage));

/** A room that the device kept. */
export const keptRoom: Reader<RoomSnapshot> = (value) => {
  const room = roomSnapshot(value);
  const cacheOwnerId = ownerOf(value);
  return room && cacheOwnerId ? { ...room, cacheOwnerId, messages: messagesOf(value) ?? [] } : undefined;
};

export const emptyRoom = (cacheOwnerId: string): RoomSnapshot => ({ cacheOwnerId, messages: [] });
