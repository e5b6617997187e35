/*
 * Checks the `api` object from outside, against a server that records requests and plays back
 * prepared answers. One group of tests compares the request that a call sends, another compares
 * what a call makes of an answer, and a third expects a refusal before anything is sent. The
 * module and the signed-in session are set up once and shared by all tests. Answers have to be
 * queued before the call that consumes them.
 */
import { recordingServer } from '@test/recordingServer';

/**
 * Only a type, so it loads nothing: the module itself is first required in `beforeAll`, once the
 * server has been created.
 */
type Api = typeof import('./api').api;

let api: Api;
const server = recordingServer();

beforeAll(async () => {
  ({ api } = require('./api'));
  const { session } = require('./session/session');
  await session.setAuth({ id: 'u1' }, 'access', 'refresh');
});

// Each title is also the expected request: method, path with query, then the JSON body if there is
// one. Several rows pin down limits and defaults: page 0 with limit 500 is sent as page 1 with
// limit 100, and limit 0 as 20. The dots of `../../memory` are encoded twice, because URL parsers
// treat `%2E%2E` like `..` and would leave the folder of the skill's files.
test.each<[string, (api: Api) => unknown]>([
  ['GET /memory', (api) => api.getMemory()],
  ['DELETE /memory?project_id=p%2F1', (api) => api.clearMemory('p/1')],
  ['PUT /me/ai-data-consent {"granted":false}', (api) => api.setAiDataConsent(false)],
  [
    'PUT /me/ai-data-consent {"granted":true,"version":"3","disclosure_version":"2026-11-12.1"}',
    (api) => api.setAiDataConsent(true, '3'),
  ],
  ['POST /me/password {"new_password":"n","old_password":null}', (api) => api.setPassword('n', '')],
  ['GET /me/auto-cleanup', (api) => api.getAutoCleanup(0)],
  ['GET /chat-models/prices', (api) => api.getChatModelPrices({}, '')],
  ['POST /payment/gifts/g1/claim', (api) => api.settleGift('g1', 'claim')],
  ['POST /conversations {"title":null}', (api) => api.createConversation(null)],
  [
    'POST /conversations {"project_id":"p","incognito":true}',
    (api) => api.createConversation(undefined, 'p', true),
  ],
  ['GET /conversations/search?query=a%20b&limit=50', (api) => api.searchConversations(' a b ')],
  ['GET /conversations/c/messages?page=1&limit=100&latest=true', (api) => api.getMessagesPage('c', 0, 500)],
  ['GET /conversations/c/messages?page=2&limit=20', (api) => api.getMessagesPage('c', 2, 0)],
  ['GET /conversations/c/streaming-status', (api) => api.streamingStatus('c')],
  [
    'POST /session/regenerate?conversation_id=c {"conversation_id":"c","retry_failed":false,"assistant_message_id":"","client_message_id":""}',
    (api) => api.regenerate('c'),
  ],
  ['GET /conversations/c/media', (api) => api.getConversationMedia('c')],
  ['DELETE /sandbox/c/files/staged?path=%2Fa%20b', (api) => api.discardStagedFile('c', '/a b')],
  ['GET /threads?limit=100', (api) => api.getThreads()],
  [
    'GET /conversations/c/share?message_id=&scope=conversation',
    (api) => api.getConversationShare('c', null, 'conversation'),
  ],
  ['POST /conversations/c/membership/read {}', (api) => api.markConversationMembershipRead('c')],
  ['GET /rooms/r/messages?mark_read=false', (api) => api.getRoomMessages('r')],
  [
    'POST /rooms/r/messages {"content":"hi","attachments":["a"],"client_message_id":"m"}',
    (api) => api.postRoomMessage('r', 'hi', ['a'], { clientMessageId: 'm' }),
  ],
  ['GET /community/search?q=a%20b&type=users', (api) => api.communitySearchUsers('a b')],
  ['DELETE /community/posts/p/like', (api) => api.communityLike('p', false)],
  ['GET /community/published?file_id=f', (api) => api.communityPublished({ fileId: 'f', appId: 'a' })],
  ['GET /skills', (api) => api.listSkills({ offset: 0 })],
  ['GET /skills/s/files/docs/a%20%23b.md', (api) => api.readSkillFile('s', 'docs/a #b.md')],
  ['GET /skills/s/files/%252E%252E/%252E%252E/memory', (api) => api.readSkillFile('s', '../../memory')],
  [
    'GET /calendar/events?start=2026-01-01T00%3A00%3A00%2B08%3A00&end=b+c',
    (api) => api.getCalendarEvents('2026-01-01T00:00:00+08:00', 'b c'),
  ],
  ['GET /today/pulse?language=en&refresh=false', (api) => api.getTodayPulse('en')],
  [
    'PATCH /today/schedules/s?language=en {"status":"paused"}',
    (api) => api.patchSchedule('s', { status: 'paused' }, 'en'),
  ],
  [
    'POST /projects {"name":"n","instructions":"","memory_scope":"default","description":""}',
    (api) => api.createProject('n'),
  ],
  ['DELETE /projects/p?chats=delete', (api) => api.deleteProject('p')],
  ['POST /apps/open {"url":"u","password":null}', (api) => api.openSharedApp('u', '')],
  ['POST /apps/a/site/publish {}', (api) => api.publishAppSite('a')],
  ['DELETE /knowledge-base/delete?file_id=f', (api) => api.kbDeleteItem({ file_id: 'f', path: '/a' })],
  ['GET /computer/folder?path=a%2Fb&sort=name&offset=0', (api) => api.getComputerFolder('a/b', 'name')],
  [
    'PUT /conversations/c/computers {"allowed":["d"],"cloud":false}',
    (api) => api.setConversationComputers('c', ['d'], false),
  ],
  [
    'GET /browser/frame?after=12&wait=0&include_frame=false&chat=c1&own=1&prepare=1',
    (api) => api.browserFrame(12, 0, null, { chat: 'c1', own: true, prepare: true }),
  ],
  [
    'GET /browser/frame?after=0&wait=0&include_frame=false&app=a',
    (api) => api.browserFrame(0, 0, null, { app: 'a', own: true }),
  ],
  [
    'POST /browser/control {"on":true,"chat":"c"}',
    (api) => api.browserControl(true, { chat: 'c', handback: true }),
  ],
  ['GET /app/release?a=%20b', (api) => api.switchReport('a=%20b')],
  ['DELETE /voice-call/clones/ab12', (api) => api.deleteVoiceClone('clone:ab12')],
])('%s', async (expected, call) => {
  // Only the request matters here, so a rejection over the unprepared answer is ignored.
  // `Promise.resolve` also accepts calls that don't return a promise.
  await Promise.resolve(call(api)).catch(() => {});
  expect(server.received).toEqual([expected]);
});

// Each row holds a title, the body that the server answers with, the call and the expected result.
// They show that missing or incomplete bodies turn into defaults, null or empty lists instead of
// errors, and that unusable entries are dropped: of three chat files, only the one with a
// `file_id` remains.
test.each<[string, unknown, (api: Api) => Promise<unknown>, unknown]>([
  [
    'nothing of a pulse',
    undefined,
    (api) => api.getTodayPulse('en'),
    { date: '', generating: false, cards: [] },
  ],
  ['no list of routines', {}, (api) => api.listSchedules('en'), []],
  ['rules inside a record', { rules: [{ id: 1 }] }, (api) => api.approvalRules(), [{ id: '1' }]],
  ['no word on saved logins', {}, (api) => api.listBrowserLogins(), { enabled: true, items: [] }],
  ['no word on model keys', {}, (api) => api.listModelKeys(), { enabled: false, items: [] }],
  ['a bare recording', { status: 'drafting' }, (api) => api.browserTeachStop(null), { status: 'drafting' }],
  [
    'a recording inside a record',
    { teach: { id: 5 } },
    (api) => api.browserTeachStop('5', true),
    { id: '5' },
  ],
  ['a request without an id', { request: {} }, (api) => api.pendingBrowserLogin(''), null],
  ['a deck without files', { spec: 's' }, (api) => api.presentationRethemeGet('c', 's'), null],
  ['no link yet', undefined, (api) => api.getConversationShare('c', '', 'conversation'), null],
  ['an empty library', {}, (api) => api.kbAllFiles(), []],
  [
    'files of a chat',
    { items: [{ file_id: 'f' }, { name: 'neither' }, null] },
    (api) => api.getConversationFiles('c'),
    { items: [{ id: 'file:f', file_id: 'f', type: 'document', origin: 'ai', name: '' }] },
  ],
])('%s', async (_, body, call, expected) => {
  server.answer({ body });
  expect(await call(api)).toEqual(expected);
});

// U+202E makes the text after it display from right to left, so that `neB` would read as "Ben".
test('names and titles lose characters that reverse the text', async () => {
  const reversed = '\u202eneB';
  const members = { preview: [{ user_id: 'b', name: reversed }] };
  // Used up in order: the first answer goes to `getThreads`, the second to `getConversation`.
  server.answer(
    { body: { threads: [{ id: 'c', kind: 'chat', title: reversed, members }] } },
    { body: { id: 'c', title: reversed } },
  );
  const lists = [await api.getThreads(), await api.getConversation('c')];
  // The dot catches whatever stands before `neB`. A quotation mark there means that the string
  // starts with its first letter; a control character left in place would be matched instead. The
  // three matches are the member's name, the thread's title and the conversation's title.
  expect(JSON.stringify(lists).match(/.neB/g)).toEqual(Array(3).fill('"neB'));
});

// Pages count back from the newest of 45 messages, 20 at a time. Page 1 holds 26 to 45, page 2
// holds 6 to 25 and page 3 the remaining 1 to 5. Page 4 is empty, which the test shows as id 0.
test.each([
  [1, 26, true],
  [3, 1, false],
  [4, 0, false],
])('page %i, if the server returns the whole history', async (page, first, hasMore) => {
  const history = Array.from({ length: 45 }, (_, index) => ({ id: index + 1, is_user: false, content: '' }));
  server.answer({ body: history });
  const answer = await api.getMessagesPage('c', page);
  expect([answer.messages[0]?.id ?? 0, answer.hasMore]).toEqual([first, hasMore]);
});

// The audio and the image without a source are dropped. In what remains, values of the wrong type
// aren't converted: `hasMore: 1` counts as false and the size `'9'` as null. A missing role
// becomes `assistant`.
test('leaves out media that the app cannot show', async () => {
  server.answer({
    body: {
      hasMore: 1,
      items: [
        { type: 'audio', src: 'a' },
        { type: 'image', src: '' },
        { type: 'video', src: 'v', size: '9' },
      ],
    },
  });
  const page = await api.getConversationMedia('c');
  expect(page).toMatchObject({ hasMore: false, items: [{ src: 'v', role: 'assistant', size: null }] });
  expect(page.items).toHaveLength(1);
});

// Each of these emoji takes two UTF-16 units. A cut between them would leave half a pair, on which
// `encodeURIComponent` throws. The index -1 is sent as 0.
test('a long claim is not cut within an emoji', async () => {
  await api.citationQuote('a', -1, '😀'.repeat(301));
  expect(server.received).toEqual([
    `GET /citations/a/quote?i=0&claim=${encodeURIComponent('😀'.repeat(300))}`,
  ]);
});

// The three answers are consumed in turn: success, 404 and 500. Only the 404 means that the chat
// is gone, and even the 500 resolves instead of rejecting.
test('tells whether an incognito chat still exists', async () => {
  server.answer({}, { status: 404 }, { status: 500 });
  const heard = [
    await api.noteIncognitoAlive('c'),
    await api.noteIncognitoAlive('c'),
    await api.noteIncognitoAlive('c'),
  ];
  expect(heard).toEqual(['ok', 'gone', 'error']);
});

// Unlike calls that reject with an `ApiError`, this one hands the server's message, code and
// status back as a value.
test('a refused action on a computer resolves to the reason', async () => {
  server.answer({ status: 409, body: { error: 'Somebody else is at it', code: 'DEVICE_BUSY' } });
  expect(await api.deviceScreen('d', { action: 'prepare' })).toEqual({
    ok: false,
    error: 'Somebody else is at it',
    code: 'DEVICE_BUSY',
    status: 409,
  });
});

const grant = { id: '0b0e7a1c-0000-4000-8000-000000000001', user_id: '0b0e7a1c-0000-4000-8000-000000000002' };
/**
 * Callers pass these paths with `/api` in front, while the recorded request shows them without it.
 * The last refusal below leaves the prefix out on purpose.
 */
const credits = '/api/payment/admin-usage/grants';
const plans = '/api/payment/admin-usage/memberships';

// The grant rows each spoil an otherwise complete gift in one way: an amount of zero or a
// fraction, an unexpected field, a list in place of a record, weeks together with months, or 13
// months.
test.each<[string, (api: Api) => Promise<unknown>]>([
  ['a library item without a name', (api) => api.kbDeleteItem({ path: '' })],
  ['a report without a reason', (api) => api.reportRoom('r', { details: 'x' })],
  ['no credits', (api) => api.adminUsageGrant(credits, { ...grant, amount: 0 }, 'u1')],
  ['half a credit', (api) => api.adminUsageGrant(credits, { ...grant, amount: 0.5 }, 'u1')],
  [
    'more than a gift of credits',
    (api) => api.adminUsageGrant(credits, { ...grant, amount: 1, admin: true }, 'u1'),
  ],
  ['a list as a gift', (api) => api.adminUsageGrant(credits, [grant], 'u1')],
  [
    'weeks and months',
    (api) => api.adminUsageGrant(plans, { ...grant, tier: 'pro', weeks: 1, months: 1 }, 'u1'),
  ],
  ['a year and more', (api) => api.adminUsageGrant(plans, { ...grant, tier: 'pro', months: 13 }, 'u1')],
  [
    'another address',
    (api) => api.adminUsageGrant('/payment/admin-usage/grants', { ...grant, amount: 1 }, 'u1'),
  ],
])('refuses %s without asking the server', async (_, call) => {
  // The status 400 is produced by the app itself, as the empty list of requests on the next line
  // proves.
  await expect(call(api)).rejects.toMatchObject({ name: 'ApiError', status: 400 });
  expect(server.received).toEqual([]);
});

// The counterpart to the refusals: weeks without months are accepted. The body is compared as
// text, so the order of its fields counts, with the empty default `note` first.
test('gives a plan for some weeks', async () => {
  await api.adminUsageGrant(plans, { ...grant, tier: 'pro', weeks: 4 }, 'u1');
  expect(server.received).toEqual([
    `POST /payment/admin-usage/memberships ${JSON.stringify({ note: '', ...grant, tier: 'pro', weeks: 4 })}`,
  ]);
});
