/*
 * Runs searches over five small chats and compares the hits with lines of the form "id: excerpt",
 * where brackets stand around the marked pieces. Each hit passes through the client's own
 * normalizing and marking, so the ranges and terms of the search are tested together with their
 * display.
 */
import { normalizeConversation } from '@/api/records/conversation';
import { searchMarkPieces } from '@/render/search-text/searchSnippets';
import { ANNA } from '../account/seededAccounts';
import { seedState } from '../features';
import { searchChats } from './search';
import { chatWriter } from './seeds/chatWriter';

test.each([
  ['words in any order', 'heating landlord', ['rent: [Landlord], the [heating] is cold']],
  ['a word of the title with one of the text', 'letter cold', ['rent: Landlord, the heating is [cold]']],
  ['a title alone', 'rent letter', ['rent']],
  ['nothing where a word is missing', 'landlord pancakes', []],
  ['the phrase first', 'oat pancakes', ['new: [Oat pancakes]', 'old: [Pancakes] with [oat] milk']],
  ['Chinese without blanks as a phrase', '暖气坏了', ['zh: 房东，[暖气坏了]']],
  ['Chinese words', '暖气 房东', ['zh: [房东]，[暖气]坏了']],
  ['a sign that means something in patterns', '(oat milk', []],
  [
    'a reply as it is read',
    'by parts',
    ['math: [By parts]: ∫ u dv, x², Ctrl. See notes https://a.example/b'],
  ],
  ['where a link leads', 'a.example', ['math: dv, x², Ctrl. See notes https://[a.example]/b']],
])('a search finds %s', (_, query, lines) => {
  const state = seedState();
  const [account] = state.account.accounts.filter(({ id }) => id === ANNA);
  if (!account) throw new Error('No account');
  // Seeded chats and rooms would add hits of their own.
  state.chats.conversations = [];
  state.rooms.rooms = [];
  const write = (id: string, title: string, at: number, text: string) =>
    chatWriter(state.chats, { ownerId: ANNA, id, title }, at).replies(text);
  // The first chat is the most recent. For "oat pancakes" the older chat "new" must still come
  // first, because it holds the whole phrase and "old" only the single words.
  write('old', 'Breakfast', 4e9, 'Pancakes with oat milk');
  write('new', 'Sunday', 3e9, 'Oat **pancakes**');
  write('rent', 'Letter about the rent', 2e9, 'Landlord, the heating is cold');
  write('zh', '信', 1e9, '房东，暖气坏了');
  // String.raw keeps the backslashes, which a plain template would read as escapes.
  const formula = String.raw`$\int u\,dv$`;
  write(
    'math',
    'Calculus',
    1e8,
    `# **By** parts: ${formula}, x<sup>2</sup>,&nbsp;<kbd>Ctrl</kbd>. See [notes](https://a.example/b)`,
  );
  const found = searchChats(state, account, { query, only: undefined }).map((hit) => {
    const { id, excerpt, ranges, terms } = normalizeConversation(hit) ?? {};
    // A chat found by its title alone has no excerpt, so its line is just the id.
    if (!excerpt) return id;
    const pieces = searchMarkPieces(excerpt, { ranges, terms });
    return `${id}: ${pieces.map(({ text, hit: isMarked }) => (isMarked ? `[${text}]` : text)).join('')}`;
  });
  expect(found).toEqual(lines);
});
