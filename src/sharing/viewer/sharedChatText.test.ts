import { textWithoutPictures, userMessageParts } from './sharedChatText';

const id = (letter: string) => `${letter.repeat(8)}-0000-4000-8000-000000000000`;
const address = (letter: string) => `/api/share/conversation/${id('c')}/files/${id(letter)}`;
const attachments = [
  { id: id('a'), mime_type: 'image/png' },
  { id: id('b'), mime_type: 'image/svg+xml' },
];

test.each([
  ['an attached picture', `One\n\n![sea](${address('A')})\n\nTwo`, 'One\n\nTwo'],
  ['a full address with a title', `![s](<https://x.example${address('a')}?w=2> "The sea") One`, 'One'],
  ['one that is shown as a card', `![boat](${address('b')})`, `![boat](${address('b')})`],
  ['one of another site', '![x](https://x.example/a.png)', '![x](https://x.example/a.png)'],
  ['a link to the same file', `[sea](${address('a')})`, `[sea](${address('a')})`],
])('%s', (_, text, expected) => expect(textWithoutPictures({ text, attachments })).toBe(expected));

test('a message stands below the passage that it answers', () => {
  const text = '<qelreply>{"mid":"1","name":"Ben","text":"Pay now"}</qelreply>Hi';
  expect(userMessageParts({ role: 'user', text })).toEqual({ quotedText: 'Pay now', text: 'Hi' });
});
