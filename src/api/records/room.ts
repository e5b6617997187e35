import { flag, id, list, nameText, number, type Read, record, text } from '@/lib/readers';
import { person } from './people';

export const roomAttachment = record(
  { id },
  {
    kind: text,
    url: text,
    name: text,
    mime: text,
  },
);

const creditGift = record({ id }, { amount: number, asset: text, status: text, recipient_id: id });

const membershipGift = record(
  {},
  { tier: text, days: number, months: number, ends_at: text, ended_at: text, user_id: id },
);

const roomShare = record(
  {},
  {
    kind: text,
    app_id: id,
    resource_id: id,
    title: nameText,
    url: text,
    share_token: text,
    icon_url: text,
    icon_bg: text,
    mime_type: text,
    role: text,
  },
);

export const roomMessage = record(
  { id },
  {
    /** Both fields mean the sender. Some live events use the second name. */
    user_id: id,
    sender_user_id: id,
    name: nameText,
    mine: flag,
    at: text,
    sender_type: text,
    /** Plain text, or a tag that stands for a quote, voice message or place. */
    content: text,
    attachments: list(roomAttachment),
    gift: creditGift,
    membership: membershipGift,
    share: roomShare,
  },
);

export const roomSnapshot = record(
  {},
  {
    has_more: flag,
    before_cursor: text,
    can_send: flag,
    created_by: id,
    title: nameText,
    members: record({}, { me: record({}, { pinned: flag }), others: list(person) }),
    /** Oldest first. */
    messages: list(roomMessage),
  },
);

export const roomEvent = record(
  { type: text },
  {
    room_id: id,
    /** Only in "relation_changed" events. */
    can_send: flag,
    /** Only in "messages_hidden" events. */
    message_ids: list(id),
    /** Only in "message" events. Some of these contain the message's fields directly instead. */
    message: roomMessage,
  },
);

export type RoomAttachment = Read<typeof roomAttachment>;
export type CreditGift = Read<typeof creditGift>;
export type MembershipGift = Read<typeof membershipGift>;
export type RoomShare = Read<typeof roomShare>;
export type RoomMessage = Read<typeof roomMessage>;
export type RoomSnapshot = Read<typeof roomSnapshot>;
export type RoomEvent = Read<typeof roomEvent>;
