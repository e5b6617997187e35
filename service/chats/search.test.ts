import { normalizeConversation } from '@/api/records/conversation';
import { searchMarkPieces } from '@/render/search-text/searchSnippets';
import { ANNA } from '../account/seededAccounts';
import { seedState } from '../families';
import { plainLine, searchChats } from './search';
import { chatWriter } from './seeds/chatWriter';

test.each([
  ['marks and line breaks', 'It is **high**\n\n at `six`', 'It is high at six'],
  ['a card', 'Done.\n<qelbuild>{"title":"Tides"}</qelbuild>\nEnjoy', 'Done. Enjoy'],
  ['an app behind a wish', 'Make it blue\n<qelapp>{"id":"a1"}</qelapp>', 'Make it blue'],
  [
    'what makes headings, quotes, lists and links',
    '# Trip\n> > Dear [Name],\n>\n> - see [the map](https://a.example/b_c)\n- a > b, 3 - 1',
    'Trip Dear [Name], see the map(https://a.example/b_c) a > b, 3 - 1',
  ],
  [
    'what makes tables and code',
    '> | Fare | 12 |\n> |:--|--:|\n```sh\nls -a | wc\n```',
    'Fare 12 ls -a | wc',
  ],
])('what is found and shown leaves out %s', (_, text, line) => {
  const plain = plainLine(text);
  expect(plain.line).toBe(line);
  expect(
    [...plain.line].every((sign, place) => sign === ' ' || text[plain.places[place] ?? -1] === sign),
  ).toBe(true);
});

test.each([
  ['words in any order', 'heating landlord', ['rent: [Landlord], the [heating] is cold']],
  ['a word of the title with one of the text', 'letter cold', ['rent: Landlord, the heating is [cold]']],
  ['a title alone', 'rent letter', ['rent']],
  ['nothing where a word is missing', 'landlord pancakes', []],
  ['the phrase first', 'oat pancakes', ['new: [Oat pancakes]', 'old: [Pancakes] with [oat] milk']],
  ['Chinese without blanks as a phrase', '暖气坏了', ['zh: 房东，[暖气坏了]']],
  ['Chinese words', '暖气 房东', ['zh: [房东]，[暖气]坏了']],
  ['a sign that means something in patterns', '(oat milk', []],
])('a search finds %s', (_, query, lines) => {
  const state = seedState();
  const [account] = state.account.accounts.filter(({ id }) => id === ANNA);
  if (!account) throw new Error('No account');
  state.chats.conversations = [];
  state.rooms.rooms = [];
  const write = (id: string, title: string, at: number, text: string) =>
    chatWriter(state.chats, { ownerId: ANNA, id, title }, at).asks(text);
  write('old', 'Breakfast', 4e9, 'Pancakes with oat milk');
  write('new', 'Sunday', 3e9, 'Oat **pancakes**');
  write('rent', 'Letter about the rent', 2e9, 'Landlord, the heating is cold');
  write('zh', '信', 1e9, '房东，暖气坏了');
  const found = searchChats(state, account, { query, only: undefined }).map((hit) => {
    const { id, excerpt, ranges, terms } = normalizeConversation(hit) ?? {};
    if (!excerpt) return id;
    const pieces = searchMarkPieces(excerpt, { ranges, terms });
    return `${id}: ${pieces.map(({ text, hit: isMarked }) => (isMarked ? `[${text}]` : text)).join('')}`;
  });
  expect(found).toEqual(lines);
});
