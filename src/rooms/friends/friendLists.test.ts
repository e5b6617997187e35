/*
 * Checks the order, sections and filters of the contact list, and how shared chats are named and
 * counted. Results are reduced to strings before they are compared, so an expected array reads
 * like the list from top to bottom. People get ids made from their names, which is how a found
 * person and a listed friend turn out to be the same one.
 */
import { type ContactRow, contactEntries, teamChats, withSectionTitles } from './friendLists';

const friend = (name: string, room_id?: string) => ({
  friendship_id: `f-${name}`,
  user_id: `u-${name}`,
  name,
  email: `${name.toLowerCase()}@mail.test`,
  room_id,
});
const room = (id: string, last_at: string) => ({ id, kind: 'room', last_at });

const lists = {
  incoming: [friend('Dora')],
  friends: [friend('Ann'), friend('Ben', 'b'), friend('Cleo', 'c'), friend('Finn')],
  outgoing: [friend('Emil')],
};
/**
 * The two times are written differently, with a "T" and with a blank. Both must be understood for
 * Cleo, whose message is later, to come before Ben.
 */
const threads = [room('b', '2026-01-01T10:00:00'), room('c', '2026-01-02 09:00:00')];
/**
 * Ben and Emil are also in the lists above, Gus is in none of them, and Me is the searching
 * account. So Gus alone may end up under `found`.
 */
const found = ['Ben', 'Emil', 'Gus', 'Me'].map((name) => ({
  id: `u-${name}`,
  name,
  relation: name === 'Me' ? 'self' : 'none',
}));

const rowText = (row: ContactRow) => {
  if (row.kind === 'title') return `[${row.section}]`;
  return row.kind === 'found' ? row.user.name : row.friend.name;
};

// ' CLEO@ ' can match only through the email, and only if blanks at the ends and capitals are
// ignored. 'harbour_01' is in no name or email, so Ben and Emil stay because of their ids.
test.each([
  [
    'friends are sorted by their last message, those without messages come last',
    { lists, search: '', found: [] },
    ['[incoming]', 'Dora', '[friend]', 'Cleo', 'Ben', 'Ann', 'Finn', '[outgoing]', 'Emil'],
  ],
  [
    'a single section has no title',
    { lists: { friends: lists.friends }, search: ' CLEO@ ', found: [] },
    ['Cleo'],
  ],
  [
    'friends and requests that only the server finds are shown in their own sections',
    { lists, search: 'harbour_01', found },
    ['Ben', '[outgoing]', 'Emil', '[found]', 'Gus'],
  ],
  ['an answer without lists', { lists: { friends: null }, search: '', found: [] }, []],
])('%s', (_, input, expected) => {
  const entries = contactEntries(input.lists, threads, input.search, input.found);
  expect(withSectionTitles(entries).map(rowText)).toEqual(expected);
});

test('team chats name their members, and can be found by these names', () => {
  // The first chat has no members and drops out. The second has a blank title and three members,
  // of whom one is named, so it counts 3 + 1 = 4. In the third the viewer's own entry is skipped
  // and the owner is named, which makes two names against a count of 0 + 1, and the larger number
  // wins.
  const chats = [
    { id: 1, kind: 'chat', title: 'Alone' },
    { id: 2, kind: 'chat', title: ' ', members: { count: 3, preview: [{ user_id: 'b', name: 'Ben' }] } },
    {
      id: 3,
      kind: 'chat',
      title: 'Dinner',
      share_role: 'viewer',
      owner: { user_id: 'c', name: 'Cleo' },
      members: { count: 0, preview: [{ user_id: 'me', name: 'Anna' }] },
    },
  ];
  const search = (text: string) =>
    teamChats(chats, 'me', text, { you: 'You', newChat: 'New chat' }).map(
      ({ title, names, peopleCount }) => `${title}: ${names.join(', ')} (${peopleCount})`,
    );
  expect(search('')).toEqual(['New chat: You, Ben (4)', 'Dinner: You, Cleo (2)']);
  expect(search('cleo')).toEqual(['Dinner: You, Cleo (2)']);
});
