/*
 * Covers the helpers around the captcha page: how its address is built, how its messages are read
 * and where its links open.
 */
import { humanCheckUrl, readPageMessage, whereToOpen } from './humanCheckPage';

const PAGE = 'https://a.example/api/human-check?action=send_code';

test('the page gets the colours and the size of the sheet', () => {
  const look = { scheme: 'dark', surface: '#2A2A2A', compact: true } as const;
  expect(humanCheckUrl('https://a.example/api', 'send_code', 'zh-CN', look)).toBe(
    `${PAGE}&lang=zh-CN&theme=dark&size=compact&bg=2A2A2A&engine=auto`,
  );
  // A colour that isn't plain hex is left out of the address, and so is the size unless it is
  // compact.
  const plain = { scheme: 'light', surface: 'rgba(0,0,0,0.5)', compact: false } as const;
  expect(humanCheckUrl('https://a.example/api', 'send_code', 'en', plain)).toBe(
    `${PAGE}&lang=en&theme=light&engine=auto`,
  );
});

// Heights are held between 0 and 440. A field of the wrong type, an unknown type or broken JSON
// gives null, but a timeout counts as a failure.
test.each([
  ['{"type":"token","token":"t"}', { type: 'token', token: 't' }],
  ['{"type":"token","token":7}', null],
  ['{"type":"size","height":1000}', { type: 'size', height: 440 }],
  ['{"type":"size","height":-3}', { type: 'size', height: 0 }],
  ['{"type":"size","height":"1e3"}', null],
  ['{"type":"timeout"}', { type: 'failed' }],
  ['{"type":"navigate"}', null],
  ['["token"]', null],
  ['token', null],
])('the page says %s', (text, message) => {
  expect(readPageMessage(text)).toEqual(message);
});

// Another query is still the same page. The third address resolves to /privacy, so it leaves the
// card. The longer host shows that an origin has to match as a whole, not just at its start.
test.each([
  ['about:blank', 'here'],
  ['https://a.example/api/human-check?again=1', 'here'],
  ['https://a.example/api/human-check/../../privacy', 'browser'],
  ['https://challenge.example/frame?k=1', 'here'],
  ['https://challenge.example.evil/', 'browser'],
  ['intent://anything', 'nowhere'],
  ['http://a.example/', 'nowhere'],
])('a link to %s opens: %s', (address, place) => {
  expect(whereToOpen(address, PAGE, 'https://challenge.example')).toBe(place);
});
