/*
 * Checks the address of the call page, which addresses count as that page, and how the messages of
 * the page are read.
 */
import { intlOrigin } from '@/api/origins/apiOrigins';
import { isVideoCallPage, readPageMessage, videoCallUrl } from './videoCallPage';

test('all parameters of the page follow the "#"', () => {
  // The id contains '&' and '='. Unescaped, it would be cut at 'a b' and set `avatar` to 'x'.
  const { search, hash } = new URL(videoCallUrl('a b&avatar=x'));
  expect(search).toBe('');
  expect([...new URLSearchParams(hash.slice(1)).keys()]).toEqual([
    'token',
    'conversation_id',
    'lang',
    'api',
    'avatar',
  ]);
  expect(new URLSearchParams(hash.slice(1)).get('conversation_id')).toBe('a b&avatar=x');
});

// A query or a '#' part makes no difference, but the path must match exactly. In the case with
// '@', the text before it is only a user name, so the host is `site.example`.
test.each([
  [videoCallUrl('1'), true],
  [`${intlOrigin()}/web/video-call?again=1`, true],
  [`${intlOrigin()}/web/video-calls`, false],
  [`${intlOrigin()}@site.example/web/video-call`, false],
  ['https://site.example/web/video-call', false],
  ['javascript:alert(1)', false],
])('%s is the page: %s', (address, expected) => {
  expect(isVideoCallPage(address)).toBe(expected);
});

// A code that isn't text is dropped while the rest of the message is kept; an unknown type makes
// the whole message undefined.
test.each([
  ['{"type":"error","code":7,"message":"Busy"}', { type: 'error', code: undefined, message: 'Busy' }],
  ['{"type":"ended"}', { type: 'ended' }],
  ['{"type":"open"}', undefined],
  ['ended', undefined],
  ['null', undefined],
])('the page says %s', (text, message) => {
  expect(readPageMessage(text)).toEqual(message);
});
