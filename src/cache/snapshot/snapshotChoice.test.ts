/*
 * Checks which chats and queries reach the stored snapshot: visited chats rank before recently
 * updated ones, and an incognito mark excludes a query whatever its kind or data. Visits are kept
 * in a list shared by the whole module, so it is emptied before each test.
 */
import { forgetIncognitoChat, markIncognitoChat } from '@/cache/incognitoChats';
import { persistedConversationIds, shouldPersistQuerySnapshot } from './snapshotChoice';
import {
  forgetVisitedConversations,
  lastVisitedConversation,
  noteConversationVisited,
} from './visitedConversations';

beforeEach(forgetVisitedConversations);

test('the chats opened last survive a restart, then the newest', () => {
  const entries = ['a', 'b', 'c', 'd', 'e'].map((id, updatedAt) => ({ id, updatedAt }));
  // "gone" isn't among the entries and drops out. Visits give e and b; the newest entry, e, is
  // already in, so d takes the third place.
  for (const id of ['gone', 'b', 'e']) noteConversationVisited(id);
  expect([...persistedConversationIds(entries)]).toEqual(['e', 'b', 'd']);
  expect(persistedConversationIds(entries.slice(0, 2)).size).toBe(2);
});

test('the first of seventeen visited chats is forgotten', () => {
  const ids = Array.from({ length: 17 }, (_, n) => `c${n}`);
  ids.forEach(noteConversationVisited);
  noteConversationVisited('');
  expect(lastVisitedConversation()).toBe('c16');
  // c1 is the oldest entry but was visited. c0 fell out of the sixteen and only follows as the
  // newest.
  const entries = ['c0', 'x', 'y', 'c1'].map((id, place) => ({ id, updatedAt: -place }));
  expect([...persistedConversationIds(entries)]).toEqual(['c1', 'c0', 'x']);
});

test('an incognito chat stays out of the snapshot while it is marked', () => {
  markIncognitoChat(5);
  markIncognitoChat('new');
  // Marked as a number, found as a string.
  expect(shouldPersistQuerySnapshot(['messages', '5'], [])).toBe(false);
  expect(shouldPersistQuerySnapshot(['messages', 'new'], [])).toBe(true);
  forgetIncognitoChat('5');
  expect(shouldPersistQuerySnapshot(['messages', 5], [])).toBe(true);
});

test.each([
  ['projects' as const, null, true],
  ['projects' as const, undefined, false],
  ['search-chats' as const, [], false],
])('%s with %p', (kind, data, stored) => {
  expect(shouldPersistQuerySnapshot([kind], data)).toBe(stored);
});
