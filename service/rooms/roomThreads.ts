/*
 * Turns rooms into rows of the list of chats, as one account sees them. Messages are shared, while
 * each person's view decides which of them are shown.
 */
import { OFFICIAL } from '../account/seededAccounts';
import type { Account } from '../account/state';
import { personRecord } from '../chats/people';
import type { State } from '../features';
import type { Room, RoomMessage, RoomView } from './state';

export const friendIn = (room: Room, accountId: string) =>
  room.views.find((one) => one.accountId !== accountId)?.accountId ?? '';

/**
 * Times are compared as strings. An empty clearedAt lets everything through, and a message from
 * exactly that time counts as cleared.
 */
export const visibleMessages = (room: Room, { clearedAt, hiddenMessages }: RoomView) =>
  room.messages.filter((one) => one.at > clearedAt && !hiddenMessages.includes(one.id));

const hasWords = (content: string) => content.replace(/^<qelreply>.*?<\/qelreply>/s, '').trim() !== '';

/**
 * A card comes first, then words, then file names. A quote alone doesn't count as words.
 */
function wordsOf({ content, card, attachments }: RoomMessage): string {
  if (!card) return hasWords(content) ? content : attachments.map(({ name }) => name).join(', ');
  if ('share' in card) return card.share.title;
  // Without words, since it is read in nine languages.
  return `🎁 ${'gift' in card ? card.gift.amount : card.membership.tier}`;
}

export const roomThreads = (state: State, account: Account) =>
  state.rooms.rooms.flatMap((room) => {
    const view = room.views.find((one) => one.accountId === account.id);
    const last = room.messages.at(-1);
    if (!view || view.hidden || !last) return [];
    // The row's time comes from the newest message even if it is hidden, so hiding it changes the
    // preview but not the position by time.
    const lastShown = visibleMessages(room, view).at(-1);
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
      last_msg: lastShown ? wordsOf(lastShown) : '',
      members: { count: 1, preview: [friend] },
      ...(friendId === OFFICIAL && { official: true }),
    };
  });
