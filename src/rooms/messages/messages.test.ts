import { quotePrefix } from '@/render/markup/replyQuote';
import { mergeRoomDeliveries, restoreRoomDeliveries } from './deliveries';
import { bodyOf, messageLine, messageName, msgPlainText } from './messageBody';
import { type RoomDelivery, type RoomMessage, storedRoom } from './roomRecords';

const quote = quotePrefix({ mid: 'm1', name: 'Ben', text: 'a </qelreply> b' });

test.each([
  ['a quoted voice note', `${quote}<qelvoice>{"att":"a-1","dur":300}</qelvoice> `, '[Voice]'],
  ['a voice note followed by text', '<qelvoice>{"att":"a"}</qelvoice> hi', null],
  ['a voice note whose id is a number', '<qelvoice>{"att":7}</qelvoice>', '[Voice]'],
  ['a voice note with an invalid id', '<qelvoice>{"att":{}}</qelvoice>', null],
  ['a place without a name', '<qelloc>{"lat":1,"lng":2,"name":{}}</qelloc>', '[Location]'],
  ['a place with invalid coordinates', '<qelloc>{"lat":"1","lng":2}</qelloc>', null],
  ['a quote without an end', '<qelreply>{"mid":', null],
])('the short name of %s', (_, content, expected) => {
  expect(messageName({ id: '1', content })).toBe(expected ?? content);
});

const photo = { attachments: [{ id: 'a', kind: 'image' }] };

test.each([
  ['a photo', { content: '', ...photo }, ''],
  ['text beside a photo', { content: 'Our boat', ...photo }, 'Our boat'],
  ['a voice note', { content: '<qelvoice>{"att":"a"}</qelvoice>' }, ''],
  ['a voice note with its words', { content: '<qelvoice>{"att":"a","text":" Hello "}</qelvoice>' }, 'Hello'],
  ['a place without a name', { content: '<qelloc>{"lat":1,"lng":2}</qelloc>' }, ''],
  ['an app', { content: '<qelapp>{"url":"https://app.test","title":"Timer"}</qelapp>' }, ''],
  ['text beside an app', { content: 'Look <qelapp>{"url":"https://app.test"}</qelapp>' }, 'Look'],
  ['a card', { content: '[Gift]', gift: { id: 'g' } }, ''],
])('the copied text of %s', (_, message, expected) => {
  expect(msgPlainText({ id: '1', ...message })).toBe(expected);
});

test('text beside an app is shown', () => {
  const content = 'Look <qelapp>{"url":"https://app.test"}</qelapp>';
  expect(bodyOf({ id: '1', content }).body).toMatchObject({ kind: 'app', text: 'Look' });
});

test.each([
  ['a gift', { gift: { id: 'g' } }, 'Gifts'],
  ['an app', { content: '<qelapp>{"url":"https://app.test","title":"Timer"}</qelapp>' }, 'Timer'],
  ['a share', { share: { kind: 'file', title: ' plan.pdf ' } }, 'plan.pdf'],
])('the name of %s in a quote', (_, card, expected) => {
  expect(messageName({ id: '1', content: '', ...card })).toBe(expected);
});

test.each([
  ['a voice note', `${quote}<qelvoice>{"att":"a","text":" Hello\\n you "}</qelvoice>`, 'Hello you'],
  ['a preview that was cut off', '<qelvoice>{"att":"a","text":"Hel', '[Voice]'],
  ['an app', '<qelapp>{"url":"https://app.test","title":"Timer"}</qelapp>', 'Timer'],
  ['the name that the server gives a card', '[语音]', '[Voice]'],
  ['a sticker', 'Hi [微笑]', 'Hi 🙂'],
  ['words', `${quote} a\n<b> c`, 'a <b> c'],
])('the preview of %s contains no markup', (_, content, expected) => {
  expect(messageLine({ id: '1', content })).toBe(expected);
});

test('a quoted text may contain markup, and an invalid length of a voice note is corrected', () => {
  const { quote: read, body } = bodyOf({
    id: '1',
    content: `${quote}<qelvoice>{"att":"a","dur":-5}</qelvoice>`,
  });
  expect(read?.text).toBe('a </qelreply> b');
  expect(body).toMatchObject({ kind: 'voice', note: { dur: 1 } });
});

const message = (id: string, at: string, delivery?: Partial<RoomDelivery>): RoomMessage => ({
  id,
  at,
  ...(delivery && { delivery: { ownerId: 'me', roomId: 'r', clientId: id, status: 'sending', ...delivery } }),
});

test('stored messages are restored without those of other users, and interrupted ones count as failed', () => {
  const kept = {
    cacheOwnerId: 'me',
    messages: [
      message('saved', '2026-01-01'),
      message('cut', '2026-01-02', {}),
      message('other', '2026-01-02', { ownerId: 'you' }),
      { id: 'broken', delivery: { status: 'odd' } },
    ],
  };
  const messages = restoreRoomDeliveries(storedRoom(kept)?.messages ?? [], 'me', 'r');
  expect(messages.map(({ id, delivery }) => [id, delivery?.status])).toEqual([
    ['saved', undefined],
    ['cut', 'failed'],
  ]);
});

test('messages that the server has not returned yet are sorted by time', () => {
  const page = [message('a', '2026-01-01 10:00:00'), message('c', '2026-01-01T12:00:00Z')];
  const current = [
    message('gone', '2026-01-01'),
    message('b', '2026-01-01T11:00', {}),
    message('c', '2026-01-01T11:30', {}),
  ];
  expect(mergeRoomDeliveries(page, current, 'me', 'r').map(({ id }) => id)).toEqual(['a', 'b', 'c']);
});

test.each(['sending', 'accepted', 'failed'] as const)(
  'a message with the status "%s" stays below one that was written before it and arrived later',
  (status) => {
    const current = [
      message('first', '2026-01-01T10:00:00Z', { status: 'accepted' }),
      message('second', '2026-01-01T10:00:05Z', { status }),
    ];
    const saved = [message('first', '2026-01-01T10:05:00Z')];
    expect(mergeRoomDeliveries(saved, current, 'me', 'r').map(({ id }) => id)).toEqual(['first', 'second']);
  },
);
