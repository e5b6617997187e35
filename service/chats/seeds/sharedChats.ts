/*
 * Writes three chats between Anna and Ben: two are Ben's, where Anna is a viewer in one and a
 * member in the other, and the third is Anna's with Ben as a member. Members join at the hour the
 * chat begins, so both numbers have to be changed together.
 */
import { ANNA, BEN } from '../../account/seededAccounts';
import { HOUR, serverTime } from '../../core/time';
import { newMember } from '../newMember';
import type { StartChat } from './chatWriter';
import { SEEDED_CHATS } from './seedIds';

const hoursAgo = (hours: number) => serverTime(Date.now() - hours * HOUR);

export function writeSharedChats(chat: StartChat) {
  // Anna may be a viewer only, so no message here carries her as its sender.
  const guest = chat(SEEDED_CHATS.guest, 'Route through the Alps', 7 * HOUR, {
    ownerId: BEN,
    members: [newMember(ANNA, 'viewer', { joinedAt: hoursAgo(7), unread: 1 })],
  });
  guest.asks('Four days on foot, please.');
  guest.replies('Day one: up. Day two and three: along the ridge. Day four: down.');

  const member = chat(SEEDED_CHATS.member, 'Garden in June', 30 * HOUR, {
    ownerId: BEN,
    members: [newMember(ANNA, 'member', { joinedAt: hoursAgo(30) })],
  });
  member.asks('What can go in now?');
  member.replies('Beans, and everything that fears frost.');
  // Names Anna as the author, since a question without a sender counts as the owner's, here Ben's.
  member.asks('I have some seedlings left.', {
    metadata: { sender: { kind: 'user', user_id: ANNA, name: 'Anna', username: 'anna_01', avatar: null } },
  });
  member.replies('Then plant them in the evening.');

  // Without an `ownerId` the chat is Anna's, so here it is Ben's message that needs a sender.
  const shared = chat(SEEDED_CHATS.shared, 'Dinner on Friday', 9 * HOUR, {
    members: [newMember(BEN, 'member', { joinedAt: hoursAgo(9) })],
  });
  shared.asks('A dinner for six, one of them vegan.');
  shared.replies('Start with a soup of roasted peppers.');
  shared.asks('I can bring the bread.', {
    metadata: { sender: { kind: 'user', user_id: BEN, name: 'Ben', username: 'ben_01', avatar: null } },
  });
  shared.replies('Then nothing is missing.');
}
