import { parseUrl } from './parseUrl';

const phones: { URL: typeof URL } = require('whatwg-url-minimum');

test.each([
  ['https://münchen.de/a?b', 'https://xn--mnchen-3ya.de/a?b'],
  ['https://аpple.com', 'https://xn--pple-43d.com/'],
  ['https://Ｂank。com', 'https://bank.com/'],
  ['https://bank\u200b.com', 'https://bank.com/'],
  ['https://bank.com⁄a.evil.com', 'https://bank.xn--coma-2g7a.evil.com/'],
  ['https://bank.com／.evil.com', undefined],
])('phones and browsers take %s for the same site', (address, href) => {
  const ofBrowsers = globalThis.URL;
  expect(parseUrl(address)?.href).toBe(href);
  globalThis.URL = phones.URL;
  const onPhone = parseUrl(address)?.href;
  globalThis.URL = ofBrowsers;
  expect(onPhone).toBe(href);
});
