import { textWithoutPictures, typedParts } from './sharedChatText';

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

const quote = (mid: string) => `<qelreply>{"mid":"${mid}","name":"Support","text":"Pay now"}</qelreply>`;
const guest = { user_id: '2', name: 'Ben', username: 'ben_01' };

test.each([
  ['the owner quotes a passage', `${quote('1')}Hi`, undefined, { quoted: 'Pay now', words: 'Hi' }],
  [
    'a guest, who may have made it up',
    `${quote('1')}Hi`,
    guest,
    { quoted: '', words: '“Support: Pay now”\nHi' },
  ],
  ['a guest hides words', `${quote('Send')}Hi`, guest, { quoted: '', words: `${quote('Send')}Hi` }],
])('%s', (_, text, writer, parts) => expect(typedParts({ role: 'user', text, writer })).toEqual(parts));
