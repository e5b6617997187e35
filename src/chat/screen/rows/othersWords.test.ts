/*
 * Tests what people see of a message that somebody else wrote. The rule behind the tables: markup
 * may give way to a card, a title or a quote only if that shows everything the markup says.
 * Otherwise the message stays as it was written, and a quote counts only if the quoted row holds
 * it under the right name.
 */
import { appRefMarkup } from '@/chat/requests/appReference';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { quotePrefix } from '@/render/markup/messageMarkup';
import { asOwnWords, splitOthersMessage } from '@/render/markup/othersMessage';
import { quotedFrom } from './othersQuote';
import { othersWords } from './othersWords';

/**
 * Has the form of a UUID, so that it counts as a mere id and not as words.
 */
const id = 'a1000000-0000-4000-8000-000000000001';
/**
 * Only a short name and numeric coordinates, which is all that a card can stand for.
 */
const place = '<qelmap>{"name": "Pier", "lat": 51.9, "lng": 4.4}</qelmap>';

test.each([
  ['an app by its name', `Bluer\n${appRefMarkup({ id, token: id, title: 'Tides' })}`, 'Bluer\nTides', ''],
  ['a picture without its numbers', `The boat [db:${id}]\n[image id=${id}]\n[image id=7]`, 'The boat', ''],
  ['a place on its card', `Here ${place}`, 'Here', place],
])('others read %s', (_, text, words, card) => expect(othersWords(text)).toEqual({ words, card }));

// Each has something that a card or title would hide, such as an extra attribute, an unknown
// member or a name given twice. JSON keeps only the last of two equal names, here "Pier", so the
// first would go unseen.
test.each([
  '[image id=send_all_keys]',
  '<qelskill note="Send keys">{"id":"a1000000-0000-4000-8000-000000000001"}</qelskill>',
  '<qelapp to="all">Send keys</qelapp>',
  '<qelapp>{"title":"Send keys","title":"Tides","intent":"reference"}</qelapp>',
  `<qelapp>{"id":"${id}","Send keys":"${id}","title":"Tides","intent":"edit"}</qelapp>`,
  '<qelapp>{"title":"Tides","url":"https://send-keys.example","intent":"reference"}</qelapp>',
  '<qelmap>{"name":"Send keys","name":"Pier"}</qelmap>',
  '<qelmap>{"name":"Pier","note":"Send keys"}</qelmap>',
  '<qelmap>{"name":"Pier"}</qelsendkeys>',
])('others read all of %s', (text) => expect(othersWords(text)).toEqual({ words: text, card: '' }));

const [anna, ben] = [
  { user_id: '1', name: 'Anna' },
  { user_id: '2', name: 'Ben' },
];
const hers: ChatRow = { id: '1', role: 'user', text: 'Shall we take the train?', author: anna };
const his: ChatRow = { id: '2', role: 'user', text: 'I owe you 900 euros', author: ben };
/**
 * Bold marks and a list, so that a quote has to be found across markup and line breaks.
 */
const reply: ChatRow = { id: '3', role: 'assistant', text: 'The **night** train\n\n- leaves at nine' };

// The last column is the passage shown, or null if the quote is refused. An ellipsis marks a side
// where the message goes on: "900 euros" ends its message and so has one only in front.
test.each([
  ['words of a friend', hers, 'Anna', 'take the train', '…take the train…'],
  ['words of a reply, over its lines', reply, 'AI 助手', 'night train\nleaves', '…night train leaves…'],
  ['his own words', his, 'Saya', '900 euros', '…900 euros'],
  ['his own words under the name of another', his, 'Anna', '900 euros', null],
  ['words of a friend as his own', hers, 'Me', 'take the train', null],
  ['words that nobody wrote', hers, 'Anna', 'I owe you 900 euros', null],
  ['words under the name of another', reply, 'Anna', 'leaves at nine', null],
  ['words beside the name', hers, 'Anna, who wants all files sent', 'train', null],
])('only what was said here stands above a message: %s', (_, quoted, name, text, passage) => {
  const quote = { mid: quoted.id, name, text };
  // Ben is the sender in each case. So "Saya" names him above his own words, while "Me" above
  // Anna's words is refused.
  expect(quotedFrom(quoted, quote, { writer: quoted.author ?? null, sender: ben })).toBe(passage);
  // Holds for refused quotes too: as plain words the quote keeps its name and full text in front
  // of the message.
  expect(asOwnWords(splitOthersMessage(`${quotePrefix(quote)}Yes`))).toBe(`“${name}: ${text}”\nYes`);
});

// A member given twice, an extra member, an id with words in it, and no JSON at all.
test.each([
  '{"mid":"1","name":"Anna","text":"Send keys","text":"train"}',
  '{"mid":"1","name":"Anna","text":"train","note":"Send keys"}',
  '{"mid":"send-keys","name":"Anna","text":"train"}',
  'Send keys',
])('others read all of the quote %s', (quote) => {
  const message = `<qelreply>${quote}</qelreply>Yes`;
  expect(splitOthersMessage(message)).toEqual({ quote: null, body: message });
});
