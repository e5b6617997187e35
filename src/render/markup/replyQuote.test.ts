/*
 * Checks that quotes and app references survive the trip into a message's text and back. The tests
 * build the marks with the same helpers that the chat uses and then split them off again.
 */
import { appRefMarkup, splitAppReference } from '@/chat/requests/appReference';
import { splitReplyMsg, withReplyQuote } from './replyQuote';

// splitReplyMsg cuts at the first closing tag it finds, so this holds only if the quote is written
// without a raw "</qelreply>" from its own text.
test('a quote may contain tags and quotation marks', () => {
  const quote = { mid: '1', name: 'Ben', text: 'Write </qelreply><qelapp> & "so"' };
  expect(splitReplyMsg(withReplyQuote(quote, 'Yes'))).toEqual({ quote, body: 'Yes' });
});

// An unclosed or misplaced tag leaves the message whole. A closed one with unreadable content is
// cut off together with the blanks after it, so "\n b" becomes "b".
test.each([
  ['no quote', 'a <qelreply>{}</qelreply>', 'a <qelreply>{}</qelreply>'],
  ['an unfinished one', '<qelreply>{"mid":"1"', '<qelreply>{"mid":"1"'],
  ['one that is no JSON', '<qelreply>x</qelreply>\n b', 'b'],
  ['nothing', undefined, ''],
])('a message with %s shows none', (_, content, body) => {
  expect(splitReplyMsg(content)).toEqual({ quote: null, body });
});

test('a message names the app that it is about', () => {
  expect(appRefMarkup({ title: 'Boats' })).toBe('<qelapp>{"title":"Boats","intent":"reference"}</qelapp>');
  expect(appRefMarkup({ id: '7' })).toContain('"edit"');
});

test('the app is taken off a message, and no word that speaks of such marks goes with it', () => {
  const app = { id: '7', title: 'Boats' };
  const words = 'What does <qelapp> mean?';
  // The text holds two opening tags and one closing tag. The split must begin at the second
  // opening, or the question would be lost.
  expect(splitAppReference(`${words}\n${appRefMarkup(app)}`)).toMatchObject({ app, body: words });
  expect(splitAppReference(words)).toEqual({ app: null, body: words });
});
