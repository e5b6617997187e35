/*
 * Checks how login requests travel from chat events into the shared store of notes, and how
 * buttons and pages are named. Most tests emit events as a stream would and read the result
 * through `browserLogins`. The store outlives each test, so it is emptied before the next one,
 * while the listeners are added once for all.
 */
import { replyEvent } from '@/conversations/activity/chatEvents';
import { browserButtonLabel, hostOfPage, isSecurePage } from './browserRequests';
import {
  browserLogins,
  distinctLoginNotes,
  dropBrowserLogin,
  followBrowserLogins,
  resetBrowserLogins,
  settleBrowserLogin,
} from './loginNotes';

const requestLogin = (request_id: string, chat = 'a', messageId?: string) =>
  replyEvent.emit(chat, { type: 'browser_login_request', request_id, host: 'a.example' }, messageId);
const notesOf = (chat = 'a') =>
  browserLogins(chat).map(({ request_id, status }) => `${request_id} ${status}`);

beforeAll(followBrowserLogins);
beforeEach(resetBrowserLogins);

test('a request reported by several streams is added once and keeps its outcome', () => {
  requestLogin('1', 'a', 'first');
  requestLogin('1', 'b', 'second');
  // The second stream names chat b, but the id is already known, so the note stays with chat a and
  // its first message.
  expect(browserLogins('a')).toMatchObject([{ request_id: '1', messageId: 'first', status: 'pending' }]);
  // An unknown status counts as "filled", and the repeated request below must not set it back to
  // "pending".
  replyEvent.emit('a', { type: 'browser_login_resolved', request_id: '1', status: 'unheard of' });
  requestLogin('1');
  expect([notesOf(), notesOf('b')]).toEqual([['1 filled'], []]);
});

test.each(['done', 'error'] as const)(
  'pending requests expire when the reply of their chat ends: %s',
  (type) => {
    for (const id of ['1', '2']) requestLogin(id);
    requestLogin('3', 'b');
    settleBrowserLogin('1', 'skipped');
    replyEvent.emit('a', { type });
    // Request 1 was settled earlier and 3 is in another chat, so only 2 expires.
    expect([notesOf(), notesOf('b')]).toEqual([['1 skipped', '2 expired'], ['3 pending']]);
    dropBrowserLogin('2');
    expect(notesOf()).toEqual(['1 skipped']);
  },
);

test('equal requests in a row are shown once', () => {
  for (const id of ['1', '2', '3', '4']) requestLogin(id);
  settleBrowserLogin('3', 'filled');
  // The statuses are pending, pending, filled, pending. Each note is compared only with the one
  // before it, so 2 is left out but 4 stays.
  expect(distinctLoginNotes(browserLogins('a')).map((note) => note.request_id)).toEqual(['1', '3', '4']);
});

test.each([
  ['Order  card arrow_forward', 'Order card'],
  ['ARROW_FORWARD', ''],
  [' → ', ''],
  ['+ Add', '+ Add'],
  ['my_arrow_forward', 'my_arrow_forward'],
  [undefined, ''],
])('the label %p of a web page’s button is shown as %p', (label, words) => {
  expect(browserButtonLabel(label)).toBe(words);
});

// The host keeps its port but not the user name. A Cyrillic letter that looks like "a" shows up as
// "xn--".
test.each([
  ['https://anna@a.example:8443/x', 'https://b.example', 'a.example:8443', true],
  ['http://a.example', 'https://b.example', 'a.example', false],
  ['about:blank', 'https://b.example', 'b.example', true],
  ['https://\u0430pple.com/login', 'https://apple.com', 'xn--pple-43d.com', true],
])('host and security of the page %s', (url, origin, site, isSecure) => {
  const card = { request_id: '1', status: 'pending', url, origin };
  expect([hostOfPage(card), isSecurePage(card)]).toEqual([site, isSecure]);
});
