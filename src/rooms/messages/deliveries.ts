import { v5 as nameUuid } from 'uuid';
import type { User } from '@/api/session/session';
import type { TextKey } from '@/i18n/translation';
import { anything, member, text } from '@/lib/readers';
import { timestampMillis } from '@/lib/timestamps';
import type { RoomAttachment, RoomDelivery, RoomMessage } from './roomRecords';

type Messages = readonly RoomMessage[];

/** The server computes the same id, by which the app recognises the server's copy of the message. */
export const roomDeliveryId = (ownerId: string, clientId: string): string =>
  nameUuid(`duriv:room-message:${ownerId}:${clientId}`, nameUuid.URL);

/** In milliseconds; 0 if the message has no time. */
export const timeOf = ({ at }: RoomMessage): number => timestampMillis(at) || 0;

export type NewMessage = {
  user: User;
  roomId: string;
  clientId: string;
  content: string;
  attachments?: readonly RoomAttachment[];
  voice?: RoomDelivery['voice'];
  status?: RoomDelivery['status'];
  /** Messages above the new one, which gets a later time even if the phone's clock is slow. */
  after: Messages;
};

/** The user's own message as the room shows it until it is loaded from the server. */
export function makeDelivery({
  user,
  roomId,
  clientId,
  content,
  attachments = [],
  voice,
  status = 'sending',
  after,
}: NewMessage) {
  const newestTime = after.reduce((latest, message) => Math.max(latest, timeOf(message)), 0);
  return {
    id: roomDeliveryId(user.id, clientId),
    user_id: user.id,
    name: user.name || null,
    mine: true,
    sender_type: 'user',
    content,
    attachments: [...attachments],
    at: new Date(Math.max(Date.now(), Math.floor(newestTime) + 1)).toISOString(),
    delivery: { ownerId: user.id, roomId, clientId, status, ...(voice && { voice }) },
  } satisfies RoomMessage;
}

export const isOnServer = ({ delivery }: RoomMessage): boolean => !delivery || delivery.status === 'accepted';

export const isNotSent = ({ delivery }: RoomMessage): boolean =>
  delivery?.status === 'failed' || delivery?.status === 'waiting';

type Answer = { accepted?: boolean | null; id?: string | null; room_id?: string | null };

export const roomDeliveryAccepted = (answer: Answer, expectedId: string, roomId: string): boolean =>
  answer.accepted === true && answer.id === expectedId && answer.room_id === roomId;

const REJECTIONS: ReadonlyMap<string, TextKey> = new Map([
  ['INVALID_ROOM_ATTACHMENT', 'roomChat.attachmentExpired'],
  ['ROOM_ATTACHMENT_UNAVAILABLE', 'roomChat.attachmentExpired'],
  ['INVALID_VOICE_MESSAGE', 'roomChat.voiceInvalid'],
  ['MESSAGE_ID_CONFLICT', 'roomChat.conflict'],
]);

export const NOT_FRIENDS = 'ROOM_FRIENDSHIP_REQUIRED';
export const VOICE_UNAVAILABLE = 'INVALID_VOICE_MESSAGE';

/** Why the message can never be sent. Undefined if another try may succeed. */
export const roomDeliveryRejection = (errorCode: string | null | undefined): TextKey | undefined =>
  REJECTIONS.get(errorCode ?? '');

const detailOf = member('responseBody', member('detail', anything));
const codeOf = member('code', text);

/** The server sends the code as `detail` or as `detail.code`. */
export function roomErrorCode(failure: unknown): string | null {
  const detail = detailOf(failure);
  return text(detail) ?? codeOf(detail) ?? null;
}

const isDeliveryOf = (ownerId: string, roomId: string) => (message: RoomMessage) =>
  message.delivery?.ownerId === ownerId && message.delivery.roomId === roomId;

/** Messages that were being sent when the app ended count as failed, so that the user can send them again. */
export function restoreRoomDeliveries(messages: Messages, ownerId: string, roomId: string): Messages {
  const isOwn = isDeliveryOf(ownerId, roomId);
  return messages.flatMap((message) => {
    if (!message.delivery) return [message];
    if (!isOwn(message)) return [];
    if (message.delivery.status !== 'sending') return [message];
    return [{ ...message, delivery: { ...message.delivery, status: 'failed' as const } }];
  });
}

/** Adds the user's own messages that the loaded history doesn't contain yet. */
export function mergeRoomDeliveries(
  saved: Messages,
  current: Messages,
  ownerId: string,
  roomId: string,
): Messages {
  const isOwn = isDeliveryOf(ownerId, roomId);
  const times = new Map(saved.map((message) => [message.id, timeOf(message)]));
  const merged = [...saved];
  let earliest = 0;
  for (const message of current) {
    // What was written offline gets a later time when it is saved. The next message has to stay below it.
    earliest = Math.max(earliest, times.get(message.id) ?? timeOf(message));
    if (!isOwn(message) || times.has(message.id)) continue;
    times.set(message.id, earliest);
    merged.push(message);
  }
  return merged.sort((a, b) => (times.get(a.id) ?? 0) - (times.get(b.id) ?? 0));
}
