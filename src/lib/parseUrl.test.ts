/*
 * Parses each address with the `URL` of the test environment and with the phone library's, and
 * expects the same result from both; undefined stands for an address that `parseUrl` rejects.
 */
import { parseUrl } from './parseUrl';

const phoneLibrary: { URL: typeof URL } = require('whatwg-url-minimum');

test.each([
  ['https://münchen.de/a?b', 'https://xn--mnchen-3ya.de/a?b'],
  ['https://аpple.com', 'https://xn--pple-43d.com/'],
  ['https://Ｂank。com', 'https://bank.com/'],
  ['https://bank\u200b.com', 'https://bank.com/'],
  ['https://bank.com⁄a.evil.com', 'https://bank.xn--coma-2g7a.evil.com/'],
  ['https://bank.com／.evil.com', undefined],
])('phones and browsers parse %s alike', (address, href) => {
  const browserUrl = globalThis.URL;
  expect(parseUrl(address)?.href).toBe(href);
  // `parseUrl` looks up the global `URL` at each call, so replacing it here is enough.
  globalThis.URL = phoneLibrary.URL;
  const onPhone = parseUrl(address)?.href;
  // Restored before the check, as a failed one would leave the replacement to later cases.
  globalThis.URL = browserUrl;
  expect(onPhone).toBe(href);
});
