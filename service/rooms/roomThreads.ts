import { OFFICIAL } from '../account/seededAccounts';
import type { Account } from '../account/state';
import { personRecord } from '../chats/people';
import type { State } from '../families';
import type { Room, RoomMessage, RoomView } from './state';

export const friendIn = (room: Room, accountId: string) =>
  room.views.find((one) => one.accountId !== accountId)?.accountId ?? '';

/** What a room still holds for one of its people. */
export const visibleMessages = (room: Room, { clearedAt, hiddenMessages }: RoomView) =>
  room.messages.filter((one) => one.at > clearedAt && !hiddenMessages.includes(one.id));

/** A message in one line, also one that carries something in place of words. */
function wordsOf({ content, card }: RoomMessage): string {
  if (!card) return content;
  if ('share' in card) return card.share.title;
  return `Gift · ${'gift' in card ? card.gift.amount : card.membership.tier}`;
}

/** The rooms of an account as rows of its thread list. */
export const roomThreads = (state: State, account: Account) =>
  state.rooms.rooms.flatMap((room) => {
    const view = room.views.find((one) => one.accountId === account.id);
    const last = room.messages.at(-1);
    if (!view || view.hidden || !last) return [];
    const friendId = friendIn(room, account.id);
    const friend = personRecord(state, friendId);
    return {
      id: room.id,
      kind: 'room' as const,
      title: friend.name,
      avatar: friend.avatar,
      pinned: view.pinned,
      unread: view.unread,
      last_at: last.at,
      last_msg: last.at > view.clearedAt ? wordsOf(last) : '',
      members: { count: 1, preview: [friend] },
      ...(friendId === OFFICIAL && { official: true }),
    };
  });
