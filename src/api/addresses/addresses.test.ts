/*
 * Checks how addresses are rewritten for the origin in use, for storing and for display, and which
 * administration paths are accepted. Most tests are tables that pair an input with the exact
 * result. Results depend on shared state, the API origin and the session's token, which is set
 * again before each test because some tests change it.
 */
import { canonicalApiUrl, keptApiUrls, setApiBaseUrl, toApi } from '@/api/origins/apiOrigins';
import { session } from '@/api/session/session';
import { adminUsagePath } from './adminUsagePath';
import { browserAppQuery, type LiveFrameTarget, liveFrameUrls } from './liveFrames';
import { chatImageUrl, mediaImageSource, mediaUrl } from './mediaAddresses';
import { sharedFileUrl } from './shareAddresses';

// Jest moves this call above the imports, so the modules under test load with these origins. The
// first one ends in a slash, yet no expected address has a double one.
jest.mock('@/config', () => ({
  config: {
    internationalOrigin: 'https://qel.example/',
    mainlandOrigin: 'https://cn.example',
    webOrigin: 'https://www.qel.example',
    webAliasHost: null,
  },
}));

const HOME = 'https://qel.example';
const EDGE = 'https://cn.example';
const ROOM_FILE = '/rooms/r/attachments/a';

// The slash in the token shows where it is escaped: `tok%2Fen` in a query, `tok/en` in a header.
beforeEach(async () => {
  setApiBaseUrl(HOME);
  await session.setAuth({ id: 'u' }, 'tok/en', 'refresh');
});

// The last two columns are the results on HOME and on EDGE. The prefix counts only with a slash
// after it, so `/api` and `/apix/y` stay as they are.
test.each([
  ['API path', '/api/x', `${HOME}/api/x`, `${EDGE}/app-api/x`],
  ['other name', 'https://www.qel.example/api/x', `${HOME}/api/x`, `${EDGE}/app-api/x`],
  ['mainland origin', `${EDGE}/app-api/x`, `${HOME}/api/x`, `${EDGE}/app-api/x`],
  ['prefix alone', '/api', '/api', '/api'],
  ['another path that begins alike', '/apix/y', '/apix/y', '/apix/y'],
  ['foreign', 'https://else.example/api/x', 'https://else.example/api/x', 'https://else.example/api/x'],
  [
    'another site whose name begins with ours',
    `${HOME}.evil/api/x`,
    `${HOME}.evil/api/x`,
    `${HOME}.evil/api/x`,
  ],
])('an address moves to the origin in use: %s', (_, address, atHome, onEdge) => {
  expect(toApi(address)).toBe(atHome);
  setApiBaseUrl(EDGE);
  expect(toApi(address)).toBe(onEdge);
});

// Only the token goes: in `?token=s&v=1` the `?` passes on to `v=1`, and a fragment stays. The
// link to a shared chat keeps its `token`.
test.each([
  ['mainland', `${EDGE}/app-api${ROOM_FILE}?token=s&v=1`, `${HOME}/api${ROOM_FILE}?v=1`],
  ['last member', `${HOME}/api/x?path=a(1).png&token=s#t`, `${HOME}/api/x?path=a(1).png#t`],
  ['only member, twice', '/api/x?token=s&token=s', '/api/x'],
  ['outside the API', `https://www.qel.example${ROOM_FILE}?token=s`, `https://www.qel.example${ROOM_FILE}`],
  ['in a text', `See [a](${HOME}/api/x?token=s.s-s), ok`, `See [a](${HOME}/api/x), ok`],
  ['link to a shared chat', `${HOME}/shared-chat?token=s`, `${HOME}/shared-chat?token=s`],
  ['foreign', 'https://else.example/api/x?token=s', 'https://else.example/api/x?token=s'],
])('addresses are stored and sent without the access token: %s', (_, address, kept) => {
  expect(canonicalApiUrl(address)).toBe(kept);
  // A JSON replacer is also called for objects, arrays and the number `n`, which must come out
  // unchanged.
  expect(JSON.stringify({ blocks: [{ address, n: 1 }] }, keptApiUrls)).toBe(
    JSON.stringify({ blocks: [{ address: kept, n: 1 }] }),
  );
});

// Unlike the addresses above, a mainland address within a typed text isn't moved to HOME, and a
// bare path keeps its `token`.
test.each([
  ['a path', 'GET /api/orders?token=abc123 gives 401', 'GET /api/orders?token=abc123 gives 401'],
  ['a path alone', '/api/orders?token=abc123', '/api/orders?token=abc123'],
  ['a copied picture', `Look: ${HOME}/api${ROOM_FILE}?token=s`, `Look: ${HOME}/api${ROOM_FILE}`],
  ['a mainland address', `${EDGE}/app-api/x is slow`, `${EDGE}/app-api/x is slow`],
])('texts are stored and sent as typed, except for access tokens: %s', (_, typed, kept) => {
  expect(JSON.stringify([typed, { text: typed }], keptApiUrls)).toBe(JSON.stringify([kept, { text: kept }]));
});

// The token is added only if the parsed path is that of a protected file on our origin.
// `/api/sandbox/../x/files/download` is read as `/api/x/files/download` and gets none. The parser
// doesn't resolve `..%2F`, so a separate pattern catches it. Where backslashes follow our host,
// they become slashes before the token is attached, so that image views see the same host as the
// parser.
test.each([
  ['site path', '/logo.png', `${HOME}/logo.png`],
  ['other name of the site', 'https://www.qel.example/logo.png', `${HOME}/logo.png`],
  ['room file', `/api${ROOM_FILE}`, `${HOME}/api${ROOM_FILE}?token=tok%2Fen`],
  ['with an old token', `/api${ROOM_FILE}?token=old&v=1#t`, `${HOME}/api${ROOM_FILE}?v=1&token=tok%2Fen#t`],
  ['public picture', '/api/img/1', `${HOME}/api/img/1`],
  ['foreign', `https://else.example${ROOM_FILE}`, `https://else.example${ROOM_FILE}`],
  [
    'a page that strangers publish below our origin',
    `/api/apps/view/5${ROOM_FILE}`,
    `${HOME}/api/apps/view/5${ROOM_FILE}`,
  ],
  ['a path with ".."', '/api/sandbox/../x/files/download', `${HOME}/api/sandbox/../x/files/download`],
  ['with an escaped ".."', `/api${ROOM_FILE}/..%2F..%2Fx`, `${HOME}/api${ROOM_FILE}/..%2F..%2Fx`],
  ['with ".." and an escaped "\\"', `/api${ROOM_FILE}%5c%2E./x`, `${HOME}/api${ROOM_FILE}%5c%2E./x`],
  [
    'our origin as user name of another site',
    `${HOME}@else.example${ROOM_FILE}`,
    `${HOME}@else.example${ROOM_FILE}`,
  ],
  [
    'an address that image views read as another site',
    `${HOME}\\api\\rooms\\r\\attachments\\a@else.example`,
    `${HOME}/api${ROOM_FILE}@else.example?token=tok%2Fen`,
  ],
  ['nothing', null, ''],
])('address for display: %s', (_, value, shown) => {
  expect(mediaUrl(value)).toBe(shown);
});

test('addresses for display change with the token and the origin', async () => {
  // Fills the cache under the first token; without this call the next expectation couldn't show
  // that a new token empties it.
  mediaUrl(ROOM_FILE);
  await session.setTokens('new', 'refresh');
  expect(mediaUrl(ROOM_FILE)).toBe(`${HOME}${ROOM_FILE}?token=new`);
  setApiBaseUrl(EDGE);
  // API paths follow the origin in use, whereas `ROOM_FILE` without `/api` would stay on the
  // international one.
  expect(mediaUrl(`/api${ROOM_FILE}`)).toBe(`${EDGE}/app-api${ROOM_FILE}?token=new`);
});

test('where headers can be sent, the token stays out of the address', () => {
  // `mediaUrl` first swaps the old token for the current one, which is then cut out again and sent
  // unescaped in the header.
  expect(mediaImageSource('/api/computer/files/a?token=old&v=1')).toEqual({
    uri: `${HOME}/api/computer/files/a?v=1`,
    headers: { Authorization: 'Bearer tok/en' },
  });
  expect(mediaImageSource('https://else.example/a?token=theirs')).toEqual({
    uri: 'https://else.example/a?token=theirs',
  });
});

// An address with a scheme and `//` is escaped as typed, so `HTTPS` keeps its capitals.
// `//else.example/a` gets `https:` in front, and the URL parser normalizes the spellings without
// slashes or with backslashes.
test.each([
  ['foreign', 'HTTPS://else.example/a b', `${HOME}/api/img?url=HTTPS%3A%2F%2Felse.example%2Fa%20b`],
  ['without a scheme', '//else.example/a', `${HOME}/api/img?url=https%3A%2F%2Felse.example%2Fa`],
  ['without slashes', 'https:else.example/a', `${HOME}/api/img?url=https%3A%2F%2Felse.example%2Fa`],
  ['with backslashes', '\\\\else.example/a', `${HOME}/api/img?url=https%3A%2F%2Felse.example%2Fa`],
  ['ours', `${HOME}/api${ROOM_FILE}`, `${HOME}/api${ROOM_FILE}?token=tok%2Fen`],
  ['data', 'data:image/png;base64,AA', 'data:image/png;base64,AA'],
])('picture in a reply: %s', (_, value, shown) => {
  expect(chatImageUrl(value)).toBe(shown);
});

test('an item of a shared folder', () => {
  const address = `${HOME}/api/knowledge-base/shared/a%2Fb/preview`;
  // The slash in the id is escaped, so that `a/b` stays one path segment, and the empty `lang` is
  // left out.
  expect(sharedFileUrl('a/b', 'preview', { as: 'slides', lang: '' })).toBe(`${address}?as=slides`);
  expect(sharedFileUrl('a/b', 'preview', '?&as=slides')).toBe(`${address}?as=slides`);
});

// `resume` is dropped when `app` is given, so the second row expects none. The frame address
// carries no token, because `fetchLiveFrame` sends it in a header.
test.each<[string, LiveFrameTarget, object, object]>([
  [
    'computer',
    { kind: 'device', deviceId: 'd/1', source: 'screen' },
    { resume: true },
    {
      socket:
        'wss://qel.example/api/session/local-devices/d%2F1/stream?token=tok%2Fen&encoding=base64&source=screen&resume=1',
      frame: `${HOME}/api/session/local-devices/d%2F1/stream/frame.jpg?source=screen`,
    },
  ],
  [
    'app on a computer',
    { kind: 'device', deviceId: 'd', source: 'browser', app: 'a' },
    { resume: true },
    {
      socket:
        'wss://qel.example/api/session/local-devices/d/stream?token=tok%2Fen&encoding=base64&source=browser&app=a',
      frame: `${HOME}/api/session/local-devices/d/stream/frame.jpg?source=browser&app=a`,
    },
  ],
  [
    'cloud browser',
    { kind: 'cloud', chat: 'c', peek: true },
    { ack: true },
    {
      socket: 'wss://qel.example/api/browser/stream?token=tok%2Fen&encoding=base64&chat=c&ack=1',
      frame: `${HOME}/api/browser/stream/frame.jpg?peek=1&chat=c`,
      control: 'wss://qel.example/api/browser/stream/control?token=tok%2Fen&chat=c',
    },
  ],
])('live screen: %s', (_, target, options, expected) => {
  expect(liveFrameUrls(target, options)).toEqual(expected);
});

test('the query that selects the cloud browser of an app or chat', () => {
  // Null and empty texts leave their parameter out; with none left there is no `?` either.
  expect([browserAppQuery('a b', 'c'), browserAppQuery(null, 'c'), browserAppQuery('')]).toEqual([
    '?app=a%20b&chat=c',
    '?chat=c',
    '',
  ]);
});

describe('calls of the administration pages', () => {
  const BASE = '/api/payment/admin-usage';
  const ID = 'A0000000-0000-4000-8000-000000000001';

  test.each([
    [BASE, false],
    [`${BASE}/user?days=7&q=a`, false],
    [`${BASE}/thread/export?conversation_id=${ID}&format=json`, true],
    [`${BASE}/thread/files/library/${ID}?conversation_id=${ID}`, true],
  ])('allowed: %s', (path, isDownload) => {
    // Only `/api` is cut off; the query is passed on as written.
    expect(adminUsagePath(path, { isDownload })).toBe(path.slice('/api'.length));
  });

  // The first column names the check that fails. The URL parser takes `%2e%2e` for `..`, so the
  // path no longer matches; `-other` gets past the prefix check but is no listed page.
  test.each([
    ['request', '/api/me/profile', false],
    ['request', `${BASE}/../../me/profile`, false],
    ['request', `${BASE}/%2e%2e/user`, false],
    ['request', `${BASE}-other`, false],
    ['request', `${BASE}/user#a`, false],
    ['request', `${BASE}/thread/export?conversation_id=${ID}&format=json`, false],
    ['request', `${BASE}/user`, true],
    ['parameter', `${BASE}/user?days=7&days=8`, false],
    ['parameter', `${BASE}/servers?days=7`, false],
    ['download', `${BASE}/thread/export?conversation_id=${ID}&format=exe`, true],
    ['download', `${BASE}/thread/files/library/${ID}`, true],
  ])('unsupported %s: %s', (what, path, isDownload) => {
    expect(() => adminUsagePath(path, { isDownload })).toThrow(`Unsupported administration ${what}`);
  });
});
