/*
 * Describes the in-memory state of friendships and chat rooms, and builds the data it starts with.
 * A room holds its messages once, while what differs between its members, such as pins and unread
 * counts, lies in one view per member. The seeding function makes the rooms from lists of texts,
 * with times counted back from the moment of the call, and then joins them with friendships in
 * both accepted and open states.
 */
import { ANNA, BEN, CLEO, DORA, EMIL, FINN, ODD, OFFICIAL, OPERATOR } from '../account/seededAccounts';
import { DAY, HOUR, MINUTE, serverTime } from '../core/time';
import { roomMessageId } from './roomMessageId';

export type Friendship = { id: string; from: string; to: string; accepted: boolean };

export type RoomAttachment = {
  id: string;
  senderId: string;
  kind: 'image' | 'video' | 'file';
  name: string;
  mime: string;
};

/** A message's content in place of text. */
export type RoomCard =
  | { gift: { id: string; amount: number; asset: string; status: string; recipient_id: string } }
  | { membership: { tier: string; days: number; ends_at: string; user_id: string } }
  | {
      share: {
        kind: 'app' | 'file' | 'chat' | 'member';
        title: string;
        app_id?: string;
        resource_id?: string;
        url?: string;
        share_token?: string;
        mime_type?: string;
        role?: 'member' | 'viewer';
      };
    };

export type RoomMessage = {
  id: string;
  senderId: string;
  /**
   * Either "T" or a space may stand between date and time. A space sorts before "T", so comparing
   * these as plain text can misorder two messages of the same day.
   */
  at: string;
  content: string;
  attachments: RoomAttachment[];
  card?: RoomCard;
};

export type RoomView = {
  accountId: string;
  pinned: boolean;
  /** Removed from the list until the next message. */
  hidden: boolean;
  unread: number;
  hiddenMessages: string[];
  /** This person has deleted all messages up to this time. */
  clearedAt: string;
};

export type Room = { id: string; createdBy: string; views: RoomView[]; messages: RoomMessage[] };

type Report = {
  accountId: string;
  what: string;
  reason: string;
  details: string;
};

type RoomsState = {
  friendships: Friendship[];
  rooms: Room[];
  /** Uploaded files that aren't in a message yet. */
  waitingAttachments: (RoomAttachment & { roomId: string })[];
  reports: Report[];
};

export const roomView = (accountId: string): RoomView => ({
  accountId,
  pinned: false,
  hidden: false,
  unread: 0,
  hiddenMessages: [],
  clearedAt: '',
});

export const SEEDED_ROOMS = {
  ben: 'd1000000-0000-4000-8000-000000000001',
  cleo: 'd1000000-0000-4000-8000-000000000002',
  official: 'd1000000-0000-4000-8000-000000000003',
  operator: 'd1000000-0000-4000-8000-000000000004',
} as const;

/** Two pages before the last one. */
const HERON_CARD = 329;

export function seedRooms(): RoomsState {
  // The number fills the last digit of the id, so it must stay between 1 and 9 for the id to keep
  // its length.
  const friendship = (number: number, from: string, to: string, accepted: boolean): Friendship => ({
    id: `d2000000-0000-4000-8000-00000000000${number}`,
    from,
    to,
    accepted,
  });
  // The owner's view comes first and the friend's second; the unread count set further down relies
  // on this order.
  const room = (
    id: string,
    friend: string,
    timeOf: (index: number) => number,
    texts: readonly string[],
    owner = ANNA,
  ): Room => ({
    id,
    createdBy: owner,
    views: [roomView(owner), roomView(friend)],
    messages: texts.map((content, index) => {
      // The two members take turns, and the friend writes first: indexes 0 and 2 are the friend's,
      // index 1 is the owner's.
      const senderId = index % 2 ? owner : friend;
      return {
        id: roomMessageId(senderId, `${id}:${index}`),
        senderId,
        // Some parts of the server write a space between date and time.
        at: serverTime(timeOf(index)).replace('T', index % 5 ? 'T' : ' '),
        content,
        attachments: [],
      };
    }),
  });
  const moves = Array.from(
    { length: 400 },
    (_, index) =>
      `Card ${index + 1} of our long distance chess game${index === HERON_CARD ? ', watched by a heron' : ''}`,
  );
  /** A dozen messages a day. */
  const chessStart = Date.now() - 34 * DAY;
  // Twelve messages share a day, three minutes apart. The last one, index 399, falls on day 33 at
  // 9 minutes, which is just under a day ago because the start lies 34 days back. More texts need
  // an earlier start, or the times run into the future.
  const chessTime = (index: number) => chessStart + Math.floor(index / 12) * DAY + (index % 12) * 3 * MINUTE;
  const rooms = [
    room(SEEDED_ROOMS.ben, BEN, (index) => Date.now() - HOUR + index * 3 * MINUTE, [
      'Are you coming on Friday?',
      'Yes, at seven.',
      'I bring the bread.',
    ]),
    room(SEEDED_ROOMS.cleo, CLEO, chessTime, moves),
    room(SEEDED_ROOMS.official, OFFICIAL, () => Date.now() - 9 * DAY, [
      'Welcome! Here you hear from us when something about your account changes.',
    ]),
    room(SEEDED_ROOMS.operator, FINN, () => Date.now() - 8 * DAY, ['My credits are gone.'], OPERATOR),
  ];
  // This is Anna's view of the room with Ben, whose last message is Ben's. Reordering the rooms
  // would move the unread mark.
  const anna = rooms[0]?.views[0];
  if (anna) anna.unread = 1;
  return {
    friendships: [
      friendship(1, ANNA, BEN, true),
      friendship(2, CLEO, ANNA, true),
      friendship(3, DORA, ANNA, false),
      friendship(4, ANNA, EMIL, false),
      friendship(5, ANNA, FINN, true),
      friendship(6, OFFICIAL, ANNA, true),
      friendship(7, FINN, OPERATOR, true),
      friendship(8, ODD, ANNA, true),
    ],
    rooms,
    waitingAttachments: [],
    reports: [],
  };
}
