/*
 * Checks how the text of a shared chat is cleaned for display: attached pictures and end marks
 * disappear, and a quoted message is separated from the answer to it.
 */
import { replyText, textWithoutPictures, userMessageParts } from './sharedChatText';

/**
 * `id('a')` is "aaaaaaaa-0000-4000-8000-000000000000": 36 characters, the length that the address
 * pattern requires.
 */
const id = (letter: string) => `${letter.repeat(8)}-0000-4000-8000-000000000000`;
const address = (letter: string) => `/api/share/conversation/${id('c')}/files/${id(letter)}`;
const attachments = [
  { id: id('a'), mime_type: 'image/png' },
  { id: id('b'), mime_type: 'image/svg+xml' },
];

// The first address has its id in upper case, so it also proves that case is ignored. Removing
// that picture leaves four line breaks in a row, which are shortened to two.
test.each([
  ['an attached picture', `One\n\n![sea](${address('A')})\n\nTwo`, 'One\n\nTwo'],
  ['a full address with a title', `![s](<https://x.example${address('a')}?w=2> "The sea") One`, 'One'],
  ['an attached SVG, which stays', `![boat](${address('b')})`, `![boat](${address('b')})`],
  [
    'a picture of another site, which stays',
    '![x](https://x.example/a.png)',
    '![x](https://x.example/a.png)',
  ],
  ['a link to an attached picture, which stays', `[sea](${address('a')})`, `[sea](${address('a')})`],
])('%s', (_, text, expected) => expect(textWithoutPictures({ text, attachments })).toBe(expected));

test.each(['*[User stopped]*', '*[Reply failed]*'])('a shared reply shows without its mark %s', (mark) => {
  expect(replyText({ text: `Half\n\n${mark}` })).toBe('Half');
});

// Only the quote's text is expected in the result; its `mid` and `name` are left out.
test('a reply is split into the quoted text and the message', () => {
  const text = '<qelreply>{"mid":"1","name":"Ben","text":"Pay now"}</qelreply>Hi';
  expect(userMessageParts({ role: 'user', text })).toEqual({ quotedText: 'Pay now', text: 'Hi' });
});
